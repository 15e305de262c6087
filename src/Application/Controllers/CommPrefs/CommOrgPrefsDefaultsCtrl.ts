/*
 * Keeps two copies of the preferences: `screen.allPrefs`, which the selectors edit and the locks
 * are drawn on, and `loaded`, the baseline that a save is compared with. A choice goes through
 * `changeMade`, which stores it and works out the locks anew; `saveCommPrefs` sends only the
 * differences and then loads the list again. While `hasChanges` is set, loaded data is not shown,
 * so edits are not overwritten.
 */
import { reactive } from 'vue'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { notSaved, reasonOf } from '#app/Services/Forms/steps'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { CommMode, PrefChanges } from '#contract/Communication'
import { root } from '#framework/root'
import { afterChange, disableSubCategories, mapLevels, organizationChangeMap, organizationKey, type OrgPrefs } from './organizationRules'
import { rowsOf, type PrefRow, type Selector } from './rows'
import { withoutChanged } from './rules'

type Changes = Partial<Record<string, PrefChanges | null>>

/** Which messages go out on which channel to members who have not chosen: for the organisation, and for each user group. */
export default function CommOrgPrefsDefaultsCtrl() {
  const prefs = useLoad('Communication\\GetOrgCommPrefs', {
    mask: false,
    quiet: true,
    show({ allPrefs, uniqueModesFromTypes }) {
      // At a return nothing keeps one from choosing until the reply is there.
      if (screen.hasChanges) return
      // The clone is needed because `changeMade` writes into the type objects in place, and
      // `disableSubCategories` passes on those it doesn't lock. With shared objects an edit would
      // alter the baseline too, and no difference would be found.
      loaded = structuredClone(allPrefs)
      const modes = Object.values(uniqueModesFromTypes)
      Object.assign(screen, { allPrefs: disableSubCategories(allPrefs), modes, recentlyChanged: {} })
    },
  })
  const screen = reactive({
    prefs,
    allPrefs: undefined as OrgPrefs | undefined,
    modes: [] as CommMode[],
    recentlyChanged: {} as Changes,
    hasChanges: false,
    messagegood: '',
    messagebad: '',

    get rows(): PrefRow[] {
      return rowsOf(screen.allPrefs?.[organizationKey])
    },
    selectorsOf,
    saveCommPrefs,
  })
  let loaded: OrgPrefs = {}
  let saving = false

  keepEntries(() => screen.hasChanges)
  // A save on the next tab loads the root data too, and must not cost the edits here.
  onContext(() => void (screen.hasChanges || prefs.load()))
  return screen

  // Gives one selector for each level that has the category on this mode. With the levels 0, 7 and
  // 8, of which 8 lacks the category, the cell gets two.
  function selectorsOf({ CommPrefGroupID }: PrefRow, mode: CommMode): Selector[] {
    const hasLabels = (root.RootData?.Organization?.FeatureSetsActive?.length ?? 0) > 1
    return Object.entries(screen.allPrefs!).flatMap(([key, { [CommPrefGroupID]: copy }]) => {
      const type = copy?.types[mode]
      if (!type) return []
      const isSaved = type.CommPrefTypeID in (screen.recentlyChanged[key] ?? {})
      const choose = (value: string) => changeMade(key, CommPrefGroupID, mode, value)
      return [{ type, isSaved, choose, label: hasLabels ? copy.OrgFeatName : undefined }]
    })
  }

  function changeMade(key: string, groupID: number, mode: CommMode, value: string) {
    const type = screen.allPrefs![key]![groupID]!.types[mode]!
    type.curSetting = type.options.find((option) => option.value === value)
    // `afterChange` reads the setting stored just above, so the order matters.
    Object.assign(screen, { allPrefs: afterChange(screen.allPrefs!, key, groupID, mode), hasChanges: true })
  }

  async function saveCommPrefs() {
    if (saving) return
    saving = true
    const prefChangesByType = organizationChangeMap(screen.allPrefs!, loaded)
    // The change map may be null, or an array with one entry if the organisation's level is the
    // sole one. `Object.entries` turns that array into the key "0", which is `organizationKey`, so
    // `sent` goes by level in each case.
    const sent: Changes = Object.fromEntries(Object.entries(prefChangesByType ?? {}))
    const reply = await maskedCall('Communication\\SetOrgCommPrefs', { prefChangesByType }, { quiet: true, onFailure: false })
    saving = false
    screen.messagegood = reply?.success ? 'Your changes have been saved.' : ''
    screen.messagebad = reply?.success ? '' : reply ? reasonOf(reply, notSaved) : unanswered()
    if (reply?.success === false) return
    // Reached after a success and also without a reply, when the outcome is unknown. The types
    // sent lose their baseline: if type 4 was sent as "off" and is then set back to "on", the next
    // save still sends it.
    loaded = mapLevels(loaded, (known, key) => withoutChanged(known, sent[key] ?? {}))
    if (!reply) return
    // Must be cleared before the load, or `show` would drop the reply. `show` also empties
    // `recentlyChanged`, so the saved types are marked after it.
    screen.hasChanges = false
    void prefs.load().then((isShown) => isShown && (screen.recentlyChanged = sent))
  }
}
