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

/** Fills the variables of the help texts. */
export type ExtraDictionary = Record<string, unknown>

declare module './endpoints' {
  interface Endpoints {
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
    'Help\\SearchHelp': { params: { searchText: string }; payload: HelpContent[] }
  }
}
