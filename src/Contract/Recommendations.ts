import type { CrudEndpoint } from './Crud'
import type { LinkedObject } from './Pickers'
import type { GetEndpoint, SaveEndpoint } from './Workstation'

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
  /** Says who gets it. */
  Criteria: string
  /** One of the `linkedObjectTypes`. */
  LinkedObjectType?: string | null
  DefaultLinkedObject?: LinkedObject | null
  /** The server makes it from the linked object. */
  LinkedURL: string
  /** An outside address, which counts before `LinkedURL`. */
  LinkedURLExternal?: string
}

declare module './endpoints' {
  interface Endpoints {
    'CRUD\\Recommendations': CrudEndpoint<Recommendation>
    'Workstation\\GetRecommendation': GetEndpoint<Recommendation>
    'Workstation\\SaveRecommendation': SaveEndpoint<Recommendation>
  }
}
