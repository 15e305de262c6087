import { facility } from './facility'
import { askPlugin } from './plugins'

/** Google's own sign-in, whose code the server trades for tokens. */
export interface GoogleSignIn {
  signOut(): Promise<void>
  /** Of the certificate that signed the app, by which Google knows it. */
  certificateFingerprint(): Promise<string>
  /** Fails also when the member cancels. */
  signIn(): Promise<{ serverAuthCode: string }>
}

const simulated: GoogleSignIn = {
  signOut: () => askPlugin('GoogleSignIn', 'signOut'),
  certificateFingerprint: () => askPlugin('GoogleSignIn', 'getSigningCertificateFingerprint'),
  signIn: () => askPlugin('GoogleSignIn', 'signIn'),
}

export const googleSignIn = facility(simulated, () => import('./native/google-sign-in'))
