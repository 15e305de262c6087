/*
 * Keeps the single sign-on sources of organisations and partners, with the keys and SAML metadata
 * that belong to them. The sample records are built from generated credentials and a made-up
 * identity provider's metadata, then held in a table keyed by AuthSourceID. Sign-in code gets a
 * reduced copy of a record through `sourceForSignIn`.
 */
import { generateKeyPairSync } from 'node:crypto'
import type { AuthSource } from '#contract/Auth'
import { serviceProviderOf } from '#contract/SSO'
import { settings } from '#settings'
import { records } from '../tables/records'

/** It belongs to an organisation or to a partner. */
export interface StoredSource extends Omit<AuthSource, 'AuthSourceID' | 'PrivateKey'> {
  AuthSourceID: number
  EmployerID?: number
  PartnerID?: number
  PrivateKey?: string
  ExistingMetaData?: string
}

/** Our side of a source. The sandbox certifies nothing: the public key stands in for the certificate. */
export function credentialsFor(source: Pick<AuthSource, 'ProviderName' | 'OriginDomain'>) {
  // Each call makes a new EC pair, so calling this again for a source gives a key that no longer
  // matches a certificate handed out earlier.
  const { privateKey, publicKey } = generateKeyPairSync('ec', {
    namedCurve: 'P-256',
    privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
    publicKeyEncoding: { type: 'spki', format: 'pem' },
  })
  // The entity ID and the address for responses are derived from the provider's name and domain.
  // After a change to either, the metadata has to be built anew to agree with them.
  const { audience, acs } = serviceProviderOf(source)
  const MetaData = `<EntityDescriptor xmlns="urn:oasis:names:tc:SAML:2.0:metadata" entityID="${audience}">
  <SPSSODescriptor protocolSupportEnumeration="urn:oasis:names:tc:SAML:2.0:protocol">
    <AssertionConsumerService index="0" Binding="urn:oasis:names:tc:SAML:2.0:bindings:HTTP-POST" Location="${acs}"/>
  </SPSSODescriptor>
</EntityDescriptor>`
  return { PrivateKey: privateKey, Certificate: publicKey, MetaData }
}

/**
 * The other side's description: an identity provider that takes sign-on requests by redirect at
 * /sign-on on the given host.
 */
export const sampleMetadata = (host: string) => `<EntityDescriptor xmlns="urn:oasis:names:tc:SAML:2.0:metadata" entityID="https://${host}">
  <IDPSSODescriptor protocolSupportEnumeration="urn:oasis:names:tc:SAML:2.0:protocol">
    <SingleSignOnService Binding="urn:oasis:names:tc:SAML:2.0:bindings:HTTP-Redirect" Location="https://${host}/sign-on"/>
  </IDPSSODescriptor>
</EntityDescriptor>`

/**
 * Shared by the record and by `credentialsFor`, so that the metadata is made from the same name
 * and domain that the record carries.
 */
const harbor = { ProviderName: 'Harbor & Sons ID', OriginDomain: settings.webAppHost }

export const authSources = records('AuthSourceID', (): StoredSource[] => [
  {
    AuthSourceID: 1,
    EmployerID: 2,
    ...harbor,
    ...credentialsFor(harbor),
    Inbound: true,
    Outbound: true,
    IFramable: true,
    EmailDomains: 'harbortransit.test',
    DefaultFeatureSetID: 4,
    IdentityProvider: 'https://id.harbortransit.test',
    ExistingMetaData: sampleMetadata('id.harbortransit.test'),
  },
  {
    AuthSourceID: 2,
    EmployerID: 3,
    ProviderName: 'Larkspur',
    OriginDomain: settings.webAppHost,
    Inbound: false,
    Outbound: false,
    IFramable: false,
    ActivationUrl: `${settings.contentOrigin}/sandbox/activation?email={{Email}}`,
    ForgotPasswordUrl: `${settings.contentOrigin}/sandbox/activation?forgotten={{Email}}`,
    EmailDomains: 'larkspur.test',
  },
])

/** What the sign-in box needs of a source. */
export function sourceForSignIn(source: StoredSource): AuthSource {
  // The fields are picked by name, so keys, certificate, metadata and owner stay behind. A new
  // field reaches the sign-in box only once it is named in both lines.
  const { AuthSourceID, ProviderName, OriginDomain, Inbound, Outbound, IFramable, ActivationUrl, ForgotPasswordUrl } = source
  return { AuthSourceID, ProviderName, OriginDomain, Inbound, Outbound, IFramable, ActivationUrl, ForgotPasswordUrl }
}
