import { reactive } from 'vue'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { may } from '#app/Utility/may'
import type { Resource } from '#contract/Resources'
import { on } from '#framework/events'

/** What the organisation wants its members to have at hand. */
export default function ResourcesCtrl() {
  const list: Load = useLoad('Resources\\GetResources', {
    errorScreen: true,
    cacheSeconds: 600,
    mask: '#resourcelist',
    show: (resources) => (screen.Resources = resources),
  })
  const screen = reactive({
    /** Nothing until the first load. */
    Resources: undefined as Resource[] | undefined,
    list,
    isOrgAdmin: false,
    isCreating: false,
    doAddResource(goBack = false) {
      screen.isCreating = !goBack
      if (goBack) void list.load()
    },
  })
  onContext(() => {
    screen.isOrgAdmin = may('signedIn', 'org-admin')
    void list.load()
  })
  // Under the form a failed load would lay its message over that of the save.
  on('resourcesChanged', () => void (screen.isCreating || list.load()))
  return screen
}
