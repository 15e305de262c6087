import { ownCalls } from './context'

const answered = /^(Menu|Auth\\|Help\\)/

/**
 * Until a member's address is confirmed the server answers little, and the rest isn't asked: a screen that is about to
 * give way to the one for it would tell of a refusal.
 */
export function askOnlyWhatIsAnswered(mustConfirm: () => boolean) {
  const { includes } = ownCalls
  ownCalls.includes = (endpoint, ...rest) => includes(endpoint, ...rest) && (!mustConfirm() || answered.test(endpoint))
}
