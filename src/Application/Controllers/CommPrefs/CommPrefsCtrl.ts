/*
 * Loads a member's preferences, lets them be changed and saves the differences. `show` keeps a
 * clone of the reply as the baseline `loaded` and puts a copy with its locks on the screen;
 * `changeMade` edits that copy and updates the locks. `saveCommPrefs` compares the two, sends what
 * differs and, after a success, loads the list again through `getCommPrefs`, which then marks the
 * saved types. Two flags follow the edits: `isUnsaved` ends with a successful save, `hasChanges`
 * only when the new list is shown.
 */
import { reactive } from 'vue'
import type { ChangeMap, CommMode, CommPrefs, EmployeeInfo } from '#contract/Communication'
import type { PayloadOf } from '#contract/endpoints'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { notSaved, reasonOf } from '#app/Services/Forms/steps'
import { onContext } from '#app/Services/Menu/onContext'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import { capitalizeFirstLetter } from '#app/Utility/texts'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { stateParams } from '#framework/screens'
import { rowsOf, type PrefRow, type Selector } from './rows'
import { afterChange, changedTypes, disableSubCategories, personalChangeMap, withoutChanged } from './rules'

/** Which messages a member gets on which channel: the member who is signed in, or the one whom the link of a mail names. */
export default function CommPrefsCtrl() {
  const { iid } = stateParams<{ iid: string }>()
  // Spread into both the load and the save, so that the two concern the same member. Without an
  // `iid` neither request names one.
  const whose = iid ? { iid } : {}
  const isPublic = navigation.current.name === 'communicationprefs'
  const prefs = useLoad('Communication\\GetCommPrefs', { params: () => whose, mask: false, quiet: true, show })
  const screen = reactive({
    allPrefs: undefined as CommPrefs | undefined,
    modes: [] as CommMode[],
    EmployeeInfo: undefined as EmployeeInfo | undefined,
    mobileModes: { options: [] as { title: string; value: CommMode }[], curSetting: undefined as CommMode | undefined },
    /** The ids of the types that were saved last. */
    recentlyChanged: [] as string[],
    hasChanges: false,
    messagegood: '',
    messagebad: '',
    invalidIID: false,
    isMobileWeb: /Android|BlackBerry|iPhone|iPad|iPod|IEMobile/i.test(navigator.userAgent),
    isPublic,
    prefs,

    get rows(): PrefRow[] {
      return rowsOf(screen.allPrefs)
    },
    selectorsOf({ CommPrefGroupID, types }: PrefRow, mode: CommMode): Selector[] {
      const type = types[mode]
      const choose = (value: string) => changeMade(CommPrefGroupID, mode, value)
      // The ids are compared as strings because `recentlyChanged` comes from `Object.keys`.
      return type ? [{ type, choose, isSaved: screen.recentlyChanged.includes(String(type.CommPrefTypeID)) }] : []
    },

    changeMade,
    saveCommPrefs,
  })
  let loaded: CommPrefs = {}
  let saving = false
  /** `hasChanges` stays until the saved list has been loaded. */
  let isUnsaved = false

  keepEntries(() => isUnsaved)
  // The order decides: an `iid` is used even if somebody is signed in, and its list is loaded
  // once, here. The public screen without an `iid` needs a signed-in member and otherwise leads to
  // the login. In the remaining cases the list follows the context, unless there are changes on
  // the screen.
  if (iid) void getCommPrefs()
  else if (isPublic && !root.RootData?.Individual) void navigation.go('login', {}, { replace: true })
  else onContext(() => void (screen.hasChanges || getCommPrefs()))
  return screen

  async function getCommPrefs(saved?: ChangeMap<unknown>) {
    const isShown = await prefs.load()
    if (prefs.refused) screen.invalidIID = true
    // Has to wait for the load, as `show` empties `recentlyChanged`. If only type 0 was saved, the
    // map is an array with one entry, whose key "0" is still the type's id.
    if (isShown && saved) Object.assign(screen, { hasChanges: false, recentlyChanged: Object.keys(saved) })
  }

  function show(payload: PayloadOf<'Communication\\GetCommPrefs'> | undefined) {
    screen.invalidIID = !payload
    if (!payload) return
    const { allPrefs, uniqueModesFromTypes, EmployeeInfo } = payload
    const modes = Object.values(uniqueModesFromTypes)
    const options = modes.map((value) => ({ title: capitalizeFirstLetter(value), value }))
    // Cloned before the list reaches the screen, since `changeMade` writes into its type objects
    // in place and would otherwise change the baseline as well.
    loaded = structuredClone(allPrefs)
    Object.assign(screen, { allPrefs: disableSubCategories(allPrefs), modes, EmployeeInfo, mobileModes: { options }, recentlyChanged: [] })
  }

  function changeMade(groupID: number, mode: CommMode, value: string) {
    const type = screen.allPrefs![groupID]!.types[mode]!
    type.curSetting = type.options.find((option) => option.value === value)
    Object.assign(screen, { allPrefs: afterChange(screen.allPrefs!, groupID, mode), hasChanges: true })
    isUnsaved = true
  }

  async function saveCommPrefs() {
    if (saving) return
    saving = true
    const sent = changedTypes(screen.allPrefs!, loaded)
    const prefChangesByType = personalChangeMap(screen.allPrefs!, loaded)
    const reply = await maskedCall('Communication\\SetCommPrefs', { prefChangesByType, ...whose }, { quiet: true, onFailure: false })
    saving = false
    screen.messagegood = reply?.success ? 'Your changes have been saved.' : ''
    screen.messagebad = reply?.success ? '' : reply ? reasonOf(reply, notSaved) : unanswered()
    // Without a reply the server may or may not have stored the changes, so the baseline forgets
    // them and the next save sends these types again. After a refusal the baseline stays as it
    // was, and the same differences are found again.
    if (!reply) loaded = withoutChanged(loaded, sent)
    if (!reply?.success) return
    isUnsaved = false
    void getCommPrefs(prefChangesByType)
  }
}
