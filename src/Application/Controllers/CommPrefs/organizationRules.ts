import { commModes, type ChangeMap, type CommMode, type CommPrefs, type PrefChanges } from '#contract/Communication'
import { changedTypes, enableDisableCategoryByMode, isTopLevel } from './rules'

/** By FeatPrefID. */
export type OrgPrefs = Record<string, CommPrefs>

export const organizationKey = '0'

export const mapLevels = <Result>(all: OrgPrefs, map: (prefs: CommPrefs, key: string) => Result) =>
  Object.fromEntries(Object.entries(all).map(([key, prefs]) => [key, map(prefs, key)]))

/** Locks or frees what stands below a category: at its own level and, if that is the organisation's, its copy in each user group. */
function cascade(all: OrgPrefs, key: string, groupID: number, mode: CommMode, disabled: boolean) {
  return mapLevels(all, (prefs, level) => {
    if (level === key) return enableDisableCategoryByMode(prefs, groupID, mode, disabled)
    const copy = prefs[groupID]
    if (key !== organizationKey || !copy) return prefs
    const type = copy.types[mode]
    const types = type ? { ...copy.types, [mode]: { ...type, disabled } } : copy.types
    return enableDisableCategoryByMode({ ...prefs, [groupID]: { ...copy, types } }, groupID, mode, disabled)
  })
}

const locksOthers = (all: OrgPrefs, key: string, groupID: number) => key === organizationKey || isTopLevel(all[key]![groupID]!)

/** The locks of the defaults as they are loaded: any value that holds "off" counts. */
export function disableSubCategories(all: OrgPrefs) {
  let locked = all
  for (const [key, prefs] of Object.entries(all)) {
    for (const { CommPrefGroupID, types } of Object.values(prefs)) {
      const modesOff = commModes.filter((mode) => String(types[mode]?.curSetting?.value).includes('off'))
      if (locksOthers(all, key, CommPrefGroupID)) for (const mode of modesOff) locked = cascade(locked, key, CommPrefGroupID, mode, true)
    }
  }
  return locked
}

/** The locks once a category has another setting on a mode: only "off" itself counts. */
export const afterChange = (all: OrgPrefs, key: string, groupID: number, mode: CommMode) =>
  locksOthers(all, key, groupID) ? cascade(all, key, groupID, mode, all[key]![groupID]!.types[mode]?.curSetting?.value === 'off') : all

export function organizationChangeMap(all: OrgPrefs, loaded: OrgPrefs): ChangeMap<PrefChanges | null> {
  const changes = mapLevels(all, (prefs, key) => {
    const changed = changedTypes(prefs, loaded[key]!)
    return Object.keys(changed).length ? changed : null
  })
  if (!Object.values(changes).some(Boolean)) return null
  return Object.keys(changes).join() === organizationKey ? [changes[organizationKey]!] : changes
}
