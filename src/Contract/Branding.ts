/*
 * Holds the names, logos, links, contact details and legal texts of a brand, with its sign-on
 * source. Auth imports this type in turn; both imports are type-only, so no cycle exists at run
 * time.
 */
import type { AuthSource } from './Auth'

/** The brand under which an organisation's programme runs. */
export interface BrandRecord {
  Name: string
  BrandingName?: string
  AppName?: string
  AppScheme?: string
  LandingPageUrl?: string
  SmallLogoUrl?: string
  LargeLogoUrl?: string
  PoweredByLogoURL?: string
  LegalName?: string
  FacebookURL?: string
  TwitterURL?: string
  LinkedInURL?: string
  ITunesUrl?: string
  GooglePlayUrl?: string
  SupportEmail?: string
  SupportPhone?: string
  AddressLine1?: string
  AddressLine2?: string
  TOSFilePath?: string
  TOSFilePathAdditional?: string
  PrivacyPolicyFilePath?: string
  PrivacyPolicyFilePathAdditional?: string
  TOSAdminFilePath?: string
  TOSAdminFilePathAdditional?: string
  /**
   * Both this and the object below are optional, so either may come without the other.
   */
  AuthSourceID?: number
  AuthSource?: AuthSource
  CustomMobileCssUrl?: string
}
