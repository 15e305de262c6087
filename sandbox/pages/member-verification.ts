/*
 * Answers one page for both the empty form and its result: the status line appears only once a
 * trimmed email or ID was given. One eligible and active account among those found is enough for a
 * yes, and a name without any account reads the same as an inactive one.
 */
import { accountsNamed } from '../accounts/accounts'
import { escapeHtml } from '../tools/escapeHtml'
import type { PageAnswer, PageCall } from './index'
import { layout } from './layout'

/** Tells whether somebody is a member, and nothing else about them. */
export function memberVerification({ form }: PageCall): PageAnswer {
  const asked = form.get('member')?.trim() ?? ''
  const answer = accountsNamed(asked).some((each) => each.EligibleAndActive) ? 'is an active member.' : 'is no active member.'
  return {
    html: layout(
      'Member verification',
      `<main><h1>Member verification</h1>
      ${asked ? `<p role="status">${escapeHtml(asked)} ${answer}</p>` : ''}
      <form method="post"><label>Email or ID <input name="member" required value="${escapeHtml(asked)}"></label><button>Verify</button></form></main>`,
    ),
  }
}
