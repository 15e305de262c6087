import { reactive } from 'vue'
import { may } from '#app/Utility/may'
import { on } from '#framework/events'
import { service } from '#framework/modules'
import { stateParams } from '#framework/screens'

/** The tabs of an organisation's communications; each brings its own controller. */
export default function CommOrgPrefsCtrl() {
  const forAdministrators = { dynamic: true, show: () => may('actedFor', 'org-admin') }
  const screen = reactive({
    tablist: {
      announcements: { index: 0, defaultWeb: true },
      defaults: { index: 1, ...forAdministrators },
      customization: { index: 2, ...forAdministrators },
    },
    active: 0,
    singleTab: false,
    /** As a `key`, it builds the tabs anew. No navigation does that: the staff tools are switched on another screen. */
    builds: 0,
  })
  service('UITabs').setTabs(screen, stateParams<{ tab: string }>().tab)
  // A lone tab keeps its heading, and with it its help.
  screen.singleTab = false
  on('showAdminToolsUpdated', () => screen.builds++)
  return screen
}
