/*
 * Describes the one answer that brings a member's challenges as running, upcoming and finished
 * lists.
 */
import type { Challenge } from './Challenges'

export interface RequirementList {
  /** Those that run now. */
  Requirements: Challenge[]
  RequirementsUpcoming: Challenge[]
  /** Over, or achieved. */
  RequirementsCompleted: Challenge[]
  ServerDate: string
}

/**
 * Declaration merging adds this call to the shared `Endpoints`, beside those of other files.
 */
declare module './endpoints' {
  interface Endpoints {
    'Requirements\\RequirementList': { params: object; payload: RequirementList }
  }
}
