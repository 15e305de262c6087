import type { PlanObjectID } from './Plan'

export type DocInputType = 'double' | 'integer' | 'date' | 'dates' | 'boolean' | 'text' | 'option' | 'activityGroupID'

/** Something that a document must show, as the server defines it once for all plans. */
export interface DocRequirement {
  DocRequirementID: number
  /** Its short name in editors, which list by `SortOrder`. */
  Requirement: string
  SortOrder: number
  /** Markup: the sentence with which a plan lists it. */
  FormattedRequirement?: string | null
  /** Markup, asked of the member. */
  Question: string
  /** Markup, asked of the reviewer. */
  ReviewQuestion: string
  HelpPanelID?: string | null
  WorkerHelpPanelID?: string | null
  InputType: DocInputType
  /** Markup, shown for an answer that is refused. */
  ValidationMessage: string
  /** The answer is the activity's amount, its date or its duration. */
  IsActivityValue?: boolean
  IsActivityDate?: boolean
  IsActivityDuration?: boolean
  /** The earliest date of an activity without a duration. */
  StartDate?: string | null
  /** The reviewer answers it for each line of the document. */
  LineItem?: boolean
  /** The reviewer's net amount of taxes, shipping, handling and discounts. */
  IsTax?: boolean
  /** All choices of an "option" question; an entry says which of them qualify. */
  DocRequirementOptions?: DocRequirementOption[]
}

export interface DocRequirementOption {
  Option: string
  /** The unit of time, where the choice is a duration. */
  Timespan?: string | null
  TimespanAmount?: number | null
  TimespanDivisions?: number | null
}

export interface IPATDocRequirementOption {
  IPATDocRequirementOptionID: PlanObjectID
  IPATDocRequirementID: PlanObjectID
  /** Choosing it qualifies. */
  Available: boolean
  DocRequirementOption: DocRequirementOption
}

/** A requirement that one entry of a plan puts on uploaded documents. */
export interface IPATDocRequirement {
  IPATDocRequirementID: PlanObjectID
  PlanActivityTypeID: PlanObjectID
  DocRequirementID: number
  DocRequirement: DocRequirement
  IPATDocRequirementOptions?: IPATDocRequirementOption[]
  /** Markup: the requirement as members read it in the plan. */
  FormattedRequirement?: string | null
}

/** What an entry of a plan asks of documents. The server chooses the shorter lists from the first. */
export interface DocRequirementLists {
  IPATDocRequirements?: IPATDocRequirement[]
  /** What the member answers, in this order. */
  AskedIPATDocRequirements?: IPATDocRequirement[]
  /** What the plan lists. */
  ShownIPATDocRequirements?: IPATDocRequirement[]
  /** What the reviewer answers. */
  EnforcedIPATDocRequirements?: IPATDocRequirement[]
  /** Above one, the reviewer answers them in a table. */
  LineItemQuestions?: number
}
