import type { BrandRecord } from './Branding'
import type { Individual } from './Menu'
import type { DeviceInfo } from './MobileApp'

/** A single-sign-on source: the identity provider of an organisation, a partner or a brand. */
export interface AuthSource {
  AuthSourceID?: number | 'new'
  ProviderName?: string
  /** Sign-ins that start at the provider's own site are accepted. */
  Inbound?: boolean
  /** The app sends its members to the provider. */
  Outbound?: boolean
  /** The provider's page may stand in a frame. */
  IFramable?: boolean
  /** Where a member who isn't registered activates the account; "{{Email}}" stands for the address. */
  ActivationUrl?: string
  ForgotPasswordUrl?: string
  EmailDomains?: string
  /** The host of this source's service-provider endpoints. */
  OriginDomain?: string
  FailedLoginNote?: string
  /** Among sources that rank alike, the lowest comes first. */
  CoalesceOrder?: number | null
  /** The user group of whom the provider vouches for and nobody has listed. */
  DefaultFeatureSetID?: number | null
  /** The provider's entity id, once its metadata are stored. */
  IdentityProvider?: string
  /** Whether there is one: the key itself leaves the server only by its download. No sign-in reply carries these three. */
  PrivateKey?: boolean
  Certificate?: string
  /** Ours, for the provider. */
  MetaData?: string
}

/** A question that the person must answer before going on. */
export interface IdentityField {
  Name: string
  Display: string
  Value?: string
}

/** A member as My Account shows it. */
export interface ExtendedIndividual extends Individual {
  /** The phone on which the member uses the app. */
  EmployeeMobileDevice?: Pick<DeviceInfo, 'Platform' | 'Model' | 'Version' | 'AppVersion'>
  WebAppLastLogin?: string
  WebAppLastInteraction?: string
  MobileAppLastLogin?: string
  MobileAppLastInteraction?: string
  /** Minutes from Greenwich. */
  Timezone?: number | string | null
  TimezoneString?: string
}

/** What most sign-in calls answer; the sign-in box takes whatever is there. */
export interface AuthPayload {
  branding?: BrandRecord
  Individual?: Partial<Individual>
  AuthSource?: AuthSource
  employerImgURL?: string
  orgName?: string
  resetCode?: string
  resetEmail?: string
  identityFields?: IdentityField[]
  /** What was typed is an e-mail address, not a member's id. */
  emailWasEntered?: boolean
  allowPublicSignup?: boolean
  /** Ties a sign-on in the in-app browser to the session of this call, which it signs in. */
  MobileSSOAttempt?: string
  accountNotFound?: boolean
  skipSignupCode?: boolean
  /** The server runs on a development database. */
  isDevDb?: boolean
}

/** What an organisation's sign-in page tells of one user group's programme. Anybody may read it. */
export interface ProgrammePitch {
  featureSet: { EmployerID: number; FeatureSetID: number; PlanID?: number | null; AllowChallenges?: boolean }
  /** Missing where the programme pays nothing, or names no most. */
  Plan?: { FormattedMaxBenefitPerMaxTimespan: string; MaxBenefitTimespan: string }
  activityText: string
  fulfillmentText: string
  /** The organisation's own pitch, as HTML. */
  textOverride?: string
  AllowBenefit: boolean
}

declare module './endpoints' {
  interface Endpoints {
    /** The first call of a device that has no handle yet. */
    'Auth\\AuthMobileSession': { params: object; payload: { handle: string } }
    /** The member's brand; before the sign-in that of the host that is called. */
    'Auth\\AuthBranding': { params: { featuresetCode?: string }; payload: AuthPayload }
    /** With an `AuthSource` where all members sign in through that one. Empty for a slug that is unknown or switched off. */
    'Auth\\AuthCustomLogin': { params: { slug: string }; payload: AuthPayload & Partial<ProgrammePitch> }
    /** `slug` is that of an organisation's own page: it keeps employee IDs to the organisation's, and without anybody's name finds its source. */
    'Auth\\AuthIdentify': {
      params: { emailorid?: string; employeeIDLong?: string; featuresetCode?: string; slug?: string; identityFields?: IdentityField[] }
      payload: AuthPayload
    }
    /** `publickey`, an OpenSSH line, is the device's. */
    'Auth\\AuthLogin': {
      params: { employeeIDLong?: string; password: string; acceptTOS?: boolean; publickey?: string }
      payload: AuthPayload
    }
    'Auth\\AuthSignUp': {
      params: {
        featuresetCode?: string
        uniqueid?: string
        email?: string
        password?: string
        firstName?: string
        lastName?: string
        acceptTOS?: boolean
        /** The long id; only this endpoint writes the name in lower case. */
        employeeid?: string
      }
      payload: AuthPayload
    }
    'Auth\\AuthForgotPassword': { params: { employeeIDLong?: string }; payload: object }
    'Auth\\AuthCheckResetCode': { params: { resetCode?: string; email?: string }; payload: AuthPayload }
    'Auth\\AuthUpdatePassword': { params: { employeeIDLong?: string; password: string }; payload: object }
    /** Answers the text itself, without an envelope. */
    'Auth\\AuthGetText': {
      params: { outputformat: 'text'; employeeIDLong?: string; featuresetCode?: string; texttype: 'tos' | 'privacy' }
      payload: string
    }
    'Auth\\AuthAgree': { params: { acceptTOS?: boolean }; payload: object }
    'Auth\\AuthGetIndividualWithStatus': { params: object; payload: AuthPayload }
    'Auth\\AuthGetIndividual': {
      params: { employeeIDLong?: string; forMyAccount: boolean }
      payload: { Individual: ExtendedIndividual }
    }
    /** The payload names the address to which it went. */
    'Auth\\AuthResendConfirmationEmail': { params: object; payload: Pick<Individual, 'Email'> }
    'Auth\\AuthLogout': { params: object; payload: object }
  }
}
