/*
 * Merges what the areas add to one reply, calling each area's function per call; for equal keys,
 * the area registered later wins.
 */
import type { RootData } from '#contract/Menu'
import type { Call } from '../server/answers'

const shares = new Map<string, (call: Call) => Partial<RootData>>()

/** What an area adds to the `Menu` reply. */
export const shareOfMenu = (area: string, share: (call: Call) => Partial<RootData>) => void shares.set(area, share)

export const sharesOfMenu = (call: Call): Partial<RootData> => Object.assign({}, ...[...shares.values()].map((share) => share(call)))
