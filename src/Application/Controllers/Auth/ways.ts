import type { AuthPayload, AuthSource } from '#contract/Auth'
import type { UnifyResponse } from '#contract/envelope'
import type { Individual } from '#contract/Menu'
import { webAddress } from '#app/Utility/addresses'
import type { Box } from './box'

/** Where the phone app and the web's pages go different ways. */
export interface Ways {
  /** Asks for the brand, and for whatever else the page needs before it shows. */
  introduce?(box: Box): Promise<UnifyResponse<AuthPayload> | null | undefined>
  /** Sends the visitor on to the brand's own identity provider; false when there is none to go to. */
  signOnByBrand(): boolean
  /** Offers the brand's phone app to the visitor's phone. */
  offerApp(box: Box): void
  /** Opens the brand's phone app; `mark` notes in the address that this was tried. */
  openApp(box: Box, mark?: boolean): void
  /** The member gives details here although an identity provider signs the members in. */
  staysHere(box: Box): boolean
  /** Who is signed in through an identity provider and has yet to give details. */
  unfinished?(): Individual | undefined
  /** Hands the member over to the identity provider. */
  signOn(box: Box, identified: AuthPayload): void
  /** Opens a page of the provider, such as the one that activates an account. */
  openPage(address: string): void
  /** Leaves the box for the member's own pages, which hold the box's mask until then. */
  routeIn(box: Box, firsttime: boolean): void
}

/** The address, at the server's sign-on handler, that leads a member to the identity provider. */
export function handlerPath(
  initiator: 'mobileapp' | 'webapp',
  { ProviderName = '' }: AuthSource,
  {
    typed = '',
    emailWasEntered = false,
    MobileSSOAttempt = '',
  }: { typed?: string } & Pick<AuthPayload, 'emailWasEntered' | 'MobileSSOAttempt'> = {},
) {
  const attempt = initiator === 'mobileapp' && MobileSSOAttempt ? { mobilessoattempt: MobileSSOAttempt } : {}
  const whom = emailWasEntered ? { email: typed } : { provider: ProviderName }
  const query = Object.entries({ initiator, ...attempt, ...whom }).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
  return `/trellan/handlers/sso.php?${query.join('&')}`
}

/** Opens a provider's page for a member, if it is a web page at all; "{{Email}}" stands for the address. */
export function openProviderPage(ways: Ways, template: string, email = '') {
  const address = template.replace('{{Email}}', () => encodeURIComponent(email))
  if (webAddress(address)) ways.openPage(address)
}
