/** A member or another person who can sign in. The server sends more members than are named here. */
export interface Individual {
  EmployeeID: number
  Email: string
  FirstName?: string
  LastName?: string
  FullName?: string
  NeedsConfirmation?: boolean
  PromptForTOSAgreement?: boolean
  minversion_android?: string
  minversion_ios?: string
  SpoofedByAdmin?: boolean
  IsKestrovaAdmin?: boolean
  EmployeePermissionList?: string[]
  FeatureSet?: Record<string, unknown>
  EligibleAndActive?: boolean
  EligibilityEnd?: string
  EmployerID?: number
  EmployerName?: string
  EmployerStatus?: string
  PartnerID?: number
  CheckInMinimumSeconds?: number
}

export interface MenuItem {
  Name: string
  StateName: string
  IconUrl: string
  ShowOnMobile?: boolean
  ShowOnWeb?: boolean
  /** The entry with the lowest value is where the console starts. */
  DefaultStatePriority?: number
  items?: MenuItem[]
}

export interface MenuGroup {
  MenuType: string
  Header?: string
  items: MenuItem[]
}

/** The signed-in context. */
export interface RootData {
  /** Whom the app acts for. */
  Individual: Individual
  /** Who is signed in. */
  RealIndividual: Individual
  menu: MenuGroup[]
}

export interface MenuEndpoints {
  Menu: { params: { key: string }; payload: RootData }
  MenuBadges: { params: object; payload: Record<string, number> }
}
