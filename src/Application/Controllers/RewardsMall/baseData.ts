import type { MerchBaseData } from '#contract/MerchMall'
import { on } from '#framework/events'
import { forTheRun } from '#framework/lifetime'

/**
 * The base data go from screen to screen through the history, where they outlast an order, a reload and their member.
 * So a screen trusts them only while they are what the server said last.
 */
let latest: string | undefined

forTheRun(() => {
  for (const change of ['payoutsChanged', 'activitiesChanged', 'contextBegins'] as const) on(change, () => (latest = undefined))
})

export function noteBaseData(data: MerchBaseData) {
  latest = JSON.stringify(data)
  return data
}

export const ifCurrent = (data: MerchBaseData | undefined) => (data && JSON.stringify(data) === latest ? data : undefined)
