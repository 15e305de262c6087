import type { GoogleTokens } from '#contract/Devices'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { utility } from '#app/Utility'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { googleSignIn } from '#platform/google-sign-in'
import { settings } from '#settings'
import type { Result } from './syncAddresses'

export interface Outcome {
  result: Result
  errormsg?: string
}

const profileWait = 20_000

/** The text ends up in the result page's address: never a token or a profile. */
const failure = (error: string): Outcome => ({ result: 'fail', errormsg: `Please reload the app and try again. ${error}` })

/** Signs in at Google and gives the server the tokens. Nothing where the member has been told already, or has gone. */
export async function GoogleFitLogin(lasts: () => boolean): Promise<Outcome | undefined> {
  const code = await signIn()
  if (!code || !lasts()) return undefined

  const inFlow = { mask: false, quiet: true } as const
  const traded = await maskedCall('AddActivity\\GetGoogleAuth', { code, grant_type: 'authorization_code' }, inFlow)
  if (!traded) return undefined
  const tokens = traded.success ? traded.payload?.response : undefined
  if (!tokens) return failure(`Error 4 msg: ${traded.message ?? ''}`)
  if (!tokens.access_token) return failure('Error 2')

  const profile = await readProfile(tokens)
  if (!lasts()) return undefined
  if (!profile) return { result: 'fail', errormsg: 'Google did not answer. Please try again.' }
  if (!profile.id) return failure('Error 3')

  const googleid = String(profile.id)
  const saved = await maskedCall(
    'AddActivity\\SaveGoogleAuth',
    {
      accessToken: JSON.stringify(tokens),
      refreshToken: tokens.refresh_token,
      googleid,
      googleemail: profile.email,
    },
    inFlow,
  )
  if (!saved) return undefined
  if (!saved.success) return { result: 'fail', errormsg: saved.message }
  root.RootData!.Individual!.GoogleID = googleid
  return { result: 'success' }
}

async function signIn() {
  // Signed out, the member can choose the account. That fails where nobody was signed in.
  await googleSignIn.signOut().catch(() => {})
  try {
    return (await googleSignIn.signIn()).serverAuthCode
  } catch (error) {
    utility.Error(error)
    service('UI').ShowAlert('We could not connect you to Google, please try again.')
    return undefined
  }
}

/** Nothing without an answer. No failure is reported: it would name the address, which holds the token. */
async function readProfile({ access_token }: GoogleTokens): Promise<{ id?: string | number; email?: string } | undefined> {
  const address = `${settings.googleUserInfo}?access_token=${encodeURIComponent(access_token!)}`
  const answer = await fetch(address, { signal: AbortSignal.timeout(profileWait) }).catch(() => undefined)
  if (answer?.status !== 200) return undefined
  return ((await answer.json().catch(() => null)) as object | null) ?? {}
}
