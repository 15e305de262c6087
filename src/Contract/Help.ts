import type { CyberFilter } from './Audiences'
import type { CrudEndpoint } from './Crud'
import type { GetEndpoint, SaveEndpoint } from './Workstation'

/** A named group of help contents. */
export interface HelpPanel {
  HelpPanelID: string
  /** HTML */
  Title: string
}

/** A question with its answer, or one slide; every text is HTML. */
export interface HelpContent {
  HelpContentID: number
  Question?: string
  Answer?: string
  Presentation?: string
}

/** One content of the panels asked for. */
export interface HelpItem {
  HelpPanel: HelpPanel
  HelpContent: HelpContent
  HelpContentID: number
}

export type HelpTexts = Required<Omit<HelpContent, 'HelpContentID'>>

/** Where a content shows. */
export interface HelpPlacement {
  HelpPlacementID: number
  HelpContentID: number
  HelpPanelID: string
  /** The lowest comes first. */
  Rank: number | null
}

/** A content as staff edit it. */
export interface HelpContentRecord extends HelpContent {
  SearchTags: string[]
  /** A save leaves them as they are: they have a table of their own. */
  HelpPlacements?: HelpPlacement[]
  /** Sent with a save: the audience of all its placements. */
  CyberFilters?: CyberFilter[]
}

/** Fills the variables of the help texts. */
export type ExtraDictionary = Record<string, unknown>

declare module './endpoints' {
  interface Endpoints {
    /** Without a sign-in: panels whose name ends in "-public", "comm-prefs", and the "userfaq" of a group with a sign-in page. */
    'Help\\ShowHelp': {
      params: {
        /** One panel, or several separated by commas. */
        panelIDs: string
        extraDictionary?: ExtraDictionary | null
        employerID?: number
        featureSetID?: number
      }
      payload: HelpItem[]
    }
    /** Members don't find what stands on panels whose name ends in "-internal" alone. */
    'Help\\SearchHelp': { params: { searchText: string }; payload: HelpContent[] }

    'CRUD\\HelpContents': CrudEndpoint<{ HelpContentID: number; Heading: string; Panels: string; Tags: string }>
    'Workstation\\GetHelpContent': GetEndpoint<HelpContentRecord>
    'Workstation\\SaveHelpContent': SaveEndpoint<HelpContentRecord>
    /** With the values of whom one acts as. */
    'Workstation\\PreviewHelpContent': { params: HelpTexts; payload: { question: string; answer: string; presentation: string } }
    /** Asked with `HelpContentID`. A new placement gets the audience of the content's others, or of the last that it had. */
    'CRUD\\HelpPlacements': CrudEndpoint<HelpPlacement>
  }
}
