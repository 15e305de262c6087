/** Whom to act as: exactly one of them. An individual may be given as typed, or by the `EncryptedEmployeeID`. */
export type ActAsChoice = { organization: number | string } | { individual: number | string } | { partner: number }

/** The members that the searches for a person read. */
export interface FoundIndividual {
  EmployeeID: number
  FullName: string
}

declare module './endpoints' {
  interface Endpoints {
    /** The payload's texts become the cookies `ai`, `ao` and `ap`. */
    Spoof: {
      params: ActAsChoice
      payload: { EncryptedEmployeeId: string; EncryptedOrganizationId: string; EncryptedPartnerId: string }
    }
    IndividualSearch: {
      params: { searchText: string; organization?: number; orgID?: number | string }
      payload: FoundIndividual[]
    }
  }
}
