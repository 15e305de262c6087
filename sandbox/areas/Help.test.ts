/*
 * Checks which help opens without a sign-in, and that neither help contents nor the joined answers
 * contain duplicates.
 */
import { expect, test } from 'vitest'
import type { Call } from '../server/answers'
import { helpContents } from '../help/index'
import { joinOnce } from '../tools/joinOnce'
import { answers } from './index'

test.each([
  ['login-public, comm-prefs', true],
  ['faq-help', false],
  ['faq-help,login-public', false],
])('signed out, the help of "%s" is open: %s', async (panelIDs, isOpen) => {
  // An empty session stands for a signed-out visitor. In the last case one closed panel is enough
  // to refuse the whole request.
  const reply = await answers['Help\\ShowHelp']!({ panelIDs }, { session: {}, cookies: {} } as Call)
  expect(reply.success).toBe(isOpen)
})

test('no two contents share an id, and a second panel or answer of one name is an error', () => {
  expect(new Set(helpContents.current.map((each) => each.HelpContentID)).size).toBe(helpContents.current.length)
  expect(() => joinOnce({ ...answers }, { Menu: answers.Menu }, 'areas/Other.ts')).toThrow('areas/Other.ts brings "Menu"')
})
