import { reactive } from 'vue'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { EndpointName, ParamsOf } from '#contract/endpoints'
import type { ListedTrigger } from '#contract/Triggers'

type ListEndpoint = Extract<EndpointName, `${string}CommunicationList`>
export type Communications = ReturnType<typeof useCommunications>

/** The communications that are scheduled for a record, earliest first. After a failure the list stays as it was. */
export function useCommunications<Name extends ListEndpoint>(endpoint: Name, params: () => ParamsOf<Name>) {
  const communications = reactive({
    Triggers: undefined as ListedTrigger[] | undefined,
    list: useLoad<ListEndpoint>(endpoint, { params, mask: false, quiet: true, show }),
  })
  return communications

  function show(triggers: ListedTrigger[]): void {
    communications.Triggers = [...triggers].sort((one, other) => Number(one.StartPointTimestamp) - Number(other.StartPointTimestamp))
  }
}
