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

/** How far an organisation has come with one capability. */
export interface CapabilityState {
  /** Turned on; `Connected` once it is live. */
  IsActive?: boolean
  Connected?: boolean
  ErrorMessages?: string | string[]
  LastImportDate?: string
  /** "succeeded", "processing", or another word for a failure. */
  LastImportStatus?: string
}

export interface IntegrationType extends CapabilityKind, CapabilityState {
  /** Where to create an account at the provider. */
  SignupURL?: string
}

/** One of the companies on an account at the provider. */
export interface ProviderCompany {
  id: string
  name: string
  SortOrder: number
}

type Shown = 'IntegrationID' | 'Name' | 'Description' | 'Logo' | 'Icon' | 'InstructionsHTML' | 'IsSignupButtonRequired'

/**
 * An entry of the catalogue, with the organisation's state of it. Its addresses lead back to the integration's page,
 * `/company-settings/integration/<id>?returned=1`, whatever was answered there.
 */
export interface Integration extends Pick<CatalogueIntegration, Shown> {
  IntegrationTypes: IntegrationType[]
  IsActive: boolean
  /** The automatic connection is on. */
  IsAPIActive: boolean
  ConnectURL?: string
  UnsyncURL?: string
  /** Why the last visit to the provider made no connection. */
  ConnectionError?: string
  Companies?: Record<string, ProviderCompany>
  OrgIntegration: { ForeignOrgID: string | null }
}

declare module './endpoints' {
  interface Endpoints {
    'CompanySettings\\Integrations\\GetIntegrations': {
      params: object
      payload: { integrations: Integration[]; integrationTypes: CapabilityKind[] }
    }
    'CompanySettings\\Integrations\\GetIntegration': { params: { integrationID: number }; payload: Integration }
    'CompanySettings\\Integrations\\SaveTokenData': { params: { integrationID: number; domain: string; key: string }; payload: undefined }
    'CompanySettings\\Integrations\\SaveForeignOrgID': { params: { integrationID: number; foreignOrgID: string }; payload: undefined }
    /** Asks our support to turn a capability on or off. The message is markup. */
    'CompanySettings\\Integrations\\NotifyOps': {
      params: { integrationID: number; integrationTypeID: number; turnOn: boolean }
      payload: undefined
    }
  }
}
