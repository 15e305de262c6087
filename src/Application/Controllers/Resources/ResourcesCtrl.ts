import { reactive } from 'vue'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import type { Resource } from '#contract/Resources'

/** What the organisation wants its members to have at hand. */
export default function ResourcesCtrl() {
  const list: Load = useLoad('Resources\\GetResources', {
    cacheSeconds: 600,
    mask: '#resourcelist',
    show: (resources) => (screen.Resources = resources),
  })
  const screen = reactive({
    /** Nothing until the first load. */
    Resources: undefined as Resource[] | undefined,
    list,
  })
  onContext(list.load)
  return screen
}
