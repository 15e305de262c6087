import type { CyberFilter } from './Audiences'
import type { AuthSource } from './Auth'

/** The organisation or the partner that one acts for. A partner's sources are for those with "partner-admin". */
export type AuthSourceOwnerType = 'Organization' | 'Partner'

export type SSOFile = 'PrivateKey' | 'Certificate' | 'MetaData'

export interface EditedSource {
  AuthSource: AuthSource
  /** The provider's metadata. */
  ExistingMetaData?: string
}

type Owned<Params = object> = Params & { AuthSourceOwnerType: AuthSourceOwnerType }

/** What a provider has to know of us. */
export function serviceProviderOf({ OriginDomain = '', ProviderName = '' }: AuthSource) {
  const [origin, name] = [`https://${OriginDomain}`, encodeURIComponent(ProviderName)]
  return {
    acs: `${origin}/simplesaml/module.php/saml/sp/saml2-acs.php/${name}-sp`,
    audience: `${origin}/simplesaml/module.php/saml/sp/metadata.php/${name}-sp`,
    relayState: `${origin}/trellan/handlers/sso.php?provider=${name}`,
  }
}

declare module './endpoints' {
  interface Endpoints {
    'CompanySettings\\SSO\\GetAuthSources': { params: Owned; payload: { authSources: AuthSource[] } }
    /** "new" gives a draft with its name and domain, and the same one until it is created: providers ask for our addresses first. */
    'CompanySettings\\SSO\\GetAuthSource': { params: Owned<{ authSourceID: number | string }>; payload: EditedSource }
    /** Name and domain are the server's. All but the flows, `IFramable` and the metadata is taken from staff alone. */
    'CompanySettings\\SSO\\SaveAuthSource': {
      params: Owned<{ authSource: AuthSource; ReplacementMetaData?: string; CyberFilters?: CyberFilter[] }>
      payload: EditedSource
    }
    'CompanySettings\\SSO\\DownloadSSOFile': { params: Owned<{ authSourceID: number | string; file: SSOFile }>; payload: object }
  }
}
