import { commModes, type ChangeMap, type CommMode, type CommPrefGroup, type CommPrefs, type PrefChanges } from '#contract/Communication'

const master = 0

export const isTopLevel = ({ ParentCommPrefGroupID }: CommPrefGroup) => ParentCommPrefGroupID == null

/** The categories with those below `above` locked or freed on one mode. */
export function enableDisableCategoryByMode(prefs: CommPrefs, above: number, mode: CommMode, disabled: boolean): CommPrefs {
  const locked = (group: CommPrefGroup) => {
    const type = group.types[mode]
    const isBelow = above === master ? group.CommPrefGroupID !== master : group.ParentCommPrefGroupID === above
    return type && isBelow ? { ...group, types: { ...group.types, [mode]: { ...type, disabled } } } : group
  }
  return Object.fromEntries(Object.entries(prefs).map(([id, group]) => [id, locked(group)]))
}

/** The locks of a list as it is loaded: any value that holds "off" counts. */
export function disableSubCategories(prefs: CommPrefs) {
  const modesOff = (group: CommPrefGroup) => commModes.filter((mode) => String(group.types[mode]?.curSetting?.value).includes('off'))
  const pairs = Object.values(prefs)
    .filter(isTopLevel)
    .flatMap((group) => modesOff(group).map((mode) => [group.CommPrefGroupID, mode] as const))
  return pairs.reduce((locked, [above, mode]) => enableDisableCategoryByMode(locked, above, mode, true), prefs)
}

/** The locks once a category has another setting on a mode: only "off" itself counts. */
export function afterChange(prefs: CommPrefs, groupID: number, mode: CommMode) {
  const group = prefs[groupID]!
  return isTopLevel(group) ? enableDisableCategoryByMode(prefs, groupID, mode, group.types[mode]?.curSetting?.value === 'off') : prefs
}

/** What differs from the list as it was loaded, locked or not. */
export function changedTypes(prefs: CommPrefs, loaded: CommPrefs): PrefChanges {
  const changes: PrefChanges = {}
  for (const [id, { types }] of Object.entries(prefs)) {
    for (const mode of commModes) {
      const value = types[mode]?.curSetting?.value
      if (value !== undefined && value !== loaded[id]?.types[mode]?.curSetting?.value)
        changes[types[mode]!.CommPrefTypeID] = isEmptyRecord(value) ? null : value
    }
  }
  return changes
}

/** After a save without a reply nobody knows what its types hold, so the next save sends them whatever they are set to. */
export function withoutChanged(loaded: CommPrefs, sent: PrefChanges) {
  const known = structuredClone(loaded)
  for (const { types } of Object.values(known)) {
    for (const type of Object.values(types)) if (type && type.CommPrefTypeID in sent) delete type.curSetting
  }
  return known
}

const isEmptyRecord = (value: unknown) => typeof value === 'object' && !Object.keys(value ?? {}).length

export function personalChangeMap(prefs: CommPrefs, loaded: CommPrefs): ChangeMap<string | null> {
  const changes = changedTypes(prefs, loaded)
  const keys = Object.keys(changes)
  if (!keys.length || changes[0] === null) return null
  return keys.join() === '0' ? [changes[0]!] : changes
}
