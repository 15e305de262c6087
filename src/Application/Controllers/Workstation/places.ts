import { maskedCall, notLoaded } from '#app/Services/UIKit/maskedCall'
import type { StateName } from '#contract/states'
import { service } from '#framework/modules'
import { navigation, type GoOptions, type Params } from '#framework/navigation'
import { stateParams } from '#framework/screens'
import { chainOf, states } from '#framework/states'

/** The list that a state is, or lies in. */
export const listAround = (state: string = navigation.current.name) => chainOf(state)[1]!.name

/** The parameter in which an item's state takes the record's key. */
const keyOf = (item: StateName) => states.get(item)!.pathNames.at(-1)!

/** Opens a record, or with "new" a blank one. `params` reach that one visit of its screen. */
export const openItem = (item: StateName, id: number | string, params: Params = {}, options?: GoOptions) =>
  navigation.go(item, { ...params, [keyOf(item)]: id }, options)

/** A step of auto-progress: opens the case whose turn it is, or else shows the list. */
export async function openNextCase(item: StateName, options?: GoOptions) {
  const list = listAround(item)
  const { path } = navigation.current
  const isWanted = () => navigation.current.path === path
  const reply = await maskedCall('Workstation\\GetNextCase', { list }, { onFailure: notLoaded, isWanted })
  if (!isWanted()) return
  const id = reply?.payload?.id
  if (id) return openItem(item, id, { autoProgress: true }, options)
  await navigation.go(list, {}, options)
  if (reply?.success) service('UI').ShowAlert('Nothing more is waiting for you in this queue.', 'All Done')
}

/** In the set-up of an editor or a case: which record it shows, and the ways on from it. */
export function useItemPlace() {
  const state = navigation.current.name as StateName
  const list = listAround(state)
  const params = stateParams()
  return {
    state,
    list,
    params,
    key: keyOf(state),
    id: String(params[keyOf(state)]),
    autoProgress: !!params.autoProgress,
    toList: (options?: GoOptions) => navigation.go(list, {}, options),
    toNextCase: (options?: GoOptions) => openNextCase(state, { replace: true, ...options }),
  }
}
