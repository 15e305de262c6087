/** Advice as staff write it; members get it as a task. */
export interface Recommendation {
  /** Also the `TaskID`, by which members dismiss it. */
  RecommendationID: number
  Title: string
  /** Markup. */
  Description: string
  Category?: string
  Action?: string
  CallToAction?: string
  LinkedURL: string
  /** An outside address, which counts before `LinkedURL`. */
  LinkedURLExternal?: string
  /** The reward for following it. */
  AccomplishValue?: number
}
