import { SocialLogin } from '@capgo/capacitor-social-login'
import { settings } from '#settings'
import type { GoogleSignIn } from '../google-sign-in'

/** Steps and workouts, their distances, and sleep: what the other health stores give. */
const scopes = ['activity', 'location', 'sleep'].map((kind) => `https://www.googleapis.com/auth/fitness.${kind}.read`)

const googleSignIn: GoogleSignIn = {
  // In its offline mode the plugin keeps nobody signed in, and offers the choice of accounts each time.
  signOut: async () => {},
  certificateFingerprint: () => Promise.reject('The sign-in plugin does not tell it: see "gradlew signingReport" or the Play Console.'),
  async signIn() {
    const { googleSignInClientId: server, googleSignInIOSClientId: iOSClientId } = settings
    await SocialLogin.initialize({ google: { mode: 'offline', webClientId: server, iOSServerClientId: server, iOSClientId } })
    // Or whoever connects a second time brings the server no token that lasts.
    const { result } = await SocialLogin.login({ provider: 'google', options: { scopes, forceRefreshToken: true } })
    if (result.responseType !== 'offline') throw new Error('Google gave no code for the server.')
    return { serverAuthCode: result.serverAuthCode }
  },
}
export default googleSignIn
