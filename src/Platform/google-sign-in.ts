import { settings } from '#settings'
import { askPlugin } from './plugins'

/** Google's own sign-in, whose code the server trades for tokens. */
export const googleSignIn = {
  signOut: () => askPlugin('GoogleSignIn', 'signOut'),
  /** Of the certificate that signed the app, by which Google knows it. */
  certificateFingerprint: () => askPlugin<string>('GoogleSignIn', 'getSigningCertificateFingerprint'),
  /** Fails also when the member cancels. */
  signIn: () => askPlugin<{ serverAuthCode: string }>('GoogleSignIn', 'signIn', { clientId: settings.googleSignInClientId }),
}
