/*
 * Changes one item as staff and reads it back as a member, to see which fields its kind lets
 * through and whether the tile follows a new picture.
 */
import { beforeEach, expect, test } from 'vitest'
import type { LearnContentRecord } from '#contract/Learn'
import { ask } from '../server/ask'
import { resetAll } from '../server/state'

beforeEach(resetAll)

test("members get what belongs to an item's kind, and its new picture on the tile too", async () => {
  const change = async (fields: Partial<LearnContentRecord>) => {
    // The whole stored record is sent back with the changes, as the editor does; its topics would
    // otherwise be missing from the save.
    const stored = (await ask('staff', 'Workstation\\GetLearnContent', { id: 7 })).payload!
    return ask('staff', 'Workstation\\SaveLearnContent', { record: { ...stored, ...fields } })
  }
  const read = async () => (await ask('member', 'Learn\\GetLearnContentItem', { learnContentItemID: 7 })).payload!.LearnContentItem

  expect((await change({ Type: 'quiz', QuizID: '999' })).message).toBe('There is no survey with this ID.')
  await change({ Type: 'quiz', QuizID: '3', Body: 'Kept', VideoURL: '/kept.webm', Sources: 'Ours' })
  // The other fields were saved, but a quiz shows its survey alone. Switching to video below
  // proves that they were kept.
  expect(Object.keys(await read()).filter((name) => /Quiz|Body|Video|Sources/.test(name))).toEqual(['QuizIDLong'])
  expect((await read()).Thumbnail).not.toBe((await read()).ImageURL)
  await change({ Type: 'video', ImageURL: '/new.png' })
  expect(await read()).toMatchObject({ Body: 'Kept', VideoURL: '/kept.webm', Thumbnail: '/new.png' })
})
