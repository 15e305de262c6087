import { nextTick } from 'vue'
import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'
import type { UnifyResponse } from '#contract/envelope'
import type { CardName, ReadyEvent } from '#app/Controllers/Dashboard/cards'
import { onContext } from '#app/Services/Menu/onContext'
import { broadcast, on } from '#framework/events'
import { service } from '#framework/modules'
import { root } from '#framework/root'

interface CardLoad<Name extends EndpointName> {
  endpoint: Name
  params?: ParamsOf<Name>
  cacheSeconds?: number
  /** Without a payload it shows nothing: what there was belongs to somebody else. */
  show: (payload?: PayloadOf<Name>) => void
  /** A refusal leaves the card as it is, without a word. */
  quiet?: boolean
}

/**
 * How every card of the dashboard lives: it loads with the signed-in context, and again whenever that has been loaded or
 * an activity has come or gone. It masks itself alone, and says that it is ready whatever came of it. `isNew` holds until
 * it has loaded once.
 */
export function loadCard<Name extends EndpointName>(name: CardName, card: { isNew: boolean }, how: CardLoad<Name>) {
  const { endpoint, params = {}, cacheSeconds, show, quiet } = how
  let latest = 0
  let member: number | undefined

  function start() {
    const EmployeeID = root.RootData?.Individual?.EmployeeID
    if (member && member !== EmployeeID) {
      card.isNew = true
      show()
    }
    member = EmployeeID
    void load()
  }

  async function load() {
    const run = ++latest
    // The first time the card is not drawn yet.
    await nextTick()
    try {
      const request = () => service('UnifyAPI').Request(endpoint, params, cacheSeconds) as Promise<UnifyResponse<PayloadOf<Name>> | null | undefined>
      const reply = await service('UI').masked(request, '', `#${name}`)
      if (reply && run === latest) take(reply)
    } finally {
      card.isNew = false
      broadcast(`${name}-ready` as ReadyEvent)
    }
  }

  function take({ success, payload, message }: UnifyResponse<PayloadOf<Name>>) {
    if (success && payload) return show(payload)
    // Kept, the refusal would meet the member again on every visit.
    service('UnifyAPI').ClearCachedData(endpoint, params)
    if (!quiet) service('UI').ShowAlert(message)
  }

  onContext(start)
  on('activitiesChanged', () => void load())
}
