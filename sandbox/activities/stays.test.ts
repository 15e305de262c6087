/*
 * Checks that a post from afar starts an absence and that the phone's word ends it, whichever of
 * the two comes first.
 */
import { beforeEach, expect, test } from 'vitest'
import { resetAll } from '../server/state'
import { beginStay, followStay, leftAfter, seenInArea } from './stays'

beforeEach(resetAll)

const minutes = 60_000
const farEnd = { latitude: 45.5231, longitude: -122.665 }
const post = (minute: number) => followStay({ ...farEnd, activityid: 1, accuracy: 10, time: minute * minutes })

test.each([
  ['a post from afar begins an absence', [post], 600],
  ['the phone ends it by its word', [post, () => seenInArea(1, farEnd)], undefined],
  ['its word counts as well when the post comes later', [() => seenInArea(1, farEnd), post], undefined],
])('%s', (_, told, seconds) => {
  // About 400 metres from the post, beyond the 200 allowed. The post at minute 10 gives 600
  // seconds.
  beginStay(1, { ...farEnd, longitude: -122.6702 }, 0)
  for (const tell of told) tell(10)
  expect(leftAfter(1, 15 * minutes)).toBe(seconds)
})
