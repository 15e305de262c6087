import type { RootData } from '#contract/Menu'
import { root } from '#framework/root'

/** The forms are drawn only once the root data are there. */
export const rootData = () => root.RootData as RootData
