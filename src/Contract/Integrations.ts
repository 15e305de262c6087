/** A kind of capability that an integration may have. */
export interface CapabilityKind {
  IntegrationTypeID: number
  Name: string
  Description: string
  /** Administrators connect it directly; any other is turned on and off by our support. */
  AutoConnectable: boolean
  /** It delivers files by SFTP. */
  IsSFTP: boolean
  /** It feeds the organisation's eligibility list. */
  ForEligibility: boolean
}

/** An outside provider as staff keep it in the catalogue. */
export interface CatalogueIntegration {
  IntegrationID: number
  Name: string
  Slug: string
  Description: string
  Logo?: string | null
  Icon?: string | null
  IntegrationTypes: CapabilityKind[]
  SFTPUserName?: string | null
  /** The names under which the server keeps what the provider has given us. */
  ClientIDName?: string | null
  SecretName?: string | null
  ProviderName?: string | null
  RedirectURIName?: string | null
  /** The provider's page where an administrator agrees. Without one, it connects by domain and key. */
  AuthorizationURL?: string | null
  InstructionsHTML?: string | null
  IsSignupButtonRequired?: boolean
}
