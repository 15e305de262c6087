import type { GoogleTokens } from '#contract/Devices'
import type { PageAnswer, PageCall } from './index'
import { layout } from './layout'

/** The accounts at the sandbox's Google, by the code that their sign-in gives. */
const accounts: Record<string, { label: string; tokens?: GoogleTokens; profile?: object }> = {
  runner: {
    label: 'runner@mail.test',
    tokens: { access_token: 'access-runner', refresh_token: 'refresh-runner' },
    profile: { id: 7001, email: 'runner@mail.test' },
  },
  expired: { label: 'An account whose code has expired' },
  tokenless: { label: 'An account that gets no token', tokens: { refresh_token: 'refresh-tokenless' } },
  nameless: {
    label: 'An account without a profile',
    tokens: { access_token: 'access-nameless' },
    profile: { email: 'nameless@mail.test' },
  },
}

export const tokensFor = (code: string) => accounts[code]?.tokens
export const profileOf = (token: string | null | undefined) =>
  Object.values(accounts).find(({ tokens }) => token && tokens?.access_token === token)?.profile

const choice = (code: string, label: string) =>
  `<button class="${code === 'runner' ? '' : 'second'}" onclick="parent.postMessage({ serverAuthCode: '${code}' }, location.origin)">${label}</button><br>`

const signIn = (): PageAnswer => ({
  html: layout(
    'Sign in with Google',
    `<main><h1>Choose an account</h1><p><small>Google's sign-in, played by the sandbox.</small></p>
    ${Object.entries(accounts)
      .map(([code, { label }]) => choice(code, label))
      .join('')}${choice('', 'Cancel')}</main>`,
  ),
})

function userInfo({ url }: PageCall): PageAnswer {
  const profile = profileOf(url.searchParams.get('access_token'))
  return profile && { type: 'application/json', data: JSON.stringify(profile) }
}

export const googlePages = { '/sandbox/google/sign-in': signIn, '/sandbox/google/userinfo': userInfo }
