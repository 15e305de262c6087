/*
 * Lists the general figures of the app: download size, start, calls, long lists and memory. Each
 * entry opens its own phone page when it is measured and turns the number into text; the optional
 * third element is its budget.
 */
import { costOfCall } from '../call'
import type { Figure } from '../figure'
import { rowElements } from '../list'
import { growth } from '../memory'
import { bytesUpToSignIn, startAgainstEmptyPage } from '../start'

/**
 * The start figures hand over `phone` itself rather than a page, and differ just in the list of
 * names: the empty one is the very first start, where the device's key has yet to be made.
 */
export const figures: Figure[] = [
  [
    'Scripts and styles up to the sign-in screen, compressed',
    async ({ phone }) => `${((await bytesUpToSignIn(await phone())) / 1000).toFixed(0)} kB`,
    '180 kB',
  ],
  [
    'Time to its field against an empty page of the same toolkit',
    async ({ phone }) => `${(await startAgainstEmptyPage(phone, ['local-key'])).toFixed(2)} times`,
    '2 times',
  ],
  [
    'The same with a stored handle, behind which nobody is signed in',
    async ({ phone }) => `${(await startAgainstEmptyPage(phone, ['local-key', 'cookies'])).toFixed(2)} times`,
  ],
  [
    "The same at the very first start, which makes the device's key",
    async ({ phone }) => `${(await startAgainstEmptyPage(phone, [])).toFixed(2)} times`,
  ],
  [
    "A call's own cost against its bare signature",
    async ({ phone }) => `${(await costOfCall(await phone())).toFixed(2)} times`,
    '1.5 times',
  ],
  ['Row elements on the page in a list of 10,000', async ({ phone }) => String(await rowElements(await phone())), '150'],
  ['Memory that 200 screen changes leave, once warm', async ({ phone }) => growth(await phone()), 'none'],
]
