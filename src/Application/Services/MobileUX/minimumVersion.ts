import type { Individual } from '#contract/Menu'
import { local } from '#app/Apps/Local'
import { utility } from '#app/Utility'

/** The oldest app that the member may use on this platform. */
export const minimumVersion = (individual: Individual) => (utility.IsAndroid() ? individual.minversion_android : individual.minversion_ios)

/** A member without a sound minimum version may use any. */
export const isOutdated = (individual: Individual) => utility.VersionCompare(local.CurrentVersion, minimumVersion(individual)) < 0
