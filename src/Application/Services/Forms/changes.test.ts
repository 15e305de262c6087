import { expect, test } from 'vitest'
import { fill, withChanges } from './changes'

test('a record that stands in two places can be filled with two different ones', () => {
  // `fill` meets this object under both names. Writing into it twice would leave 3 in both places,
  // so the second place gets the source's record instead.
  const shared = { Value: 1 }
  const target = { one: shared, other: shared }
  fill(target, { one: { Value: 2 }, other: { Value: 3 } })
  expect(target).toEqual({ one: { Value: 2 }, other: { Value: 3 } })
})

/**
 * `PlanID` repeats and so can't be the key, which leaves `RuleID`. An id of 0 or undefined gets a
 * key by position, such as `new 0`.
 */
const entries = (...given: [id: number | string | undefined, name: string][]) =>
  given.map(([RuleID, Name]) => ({ RuleID, PlanID: 7, Name }))

// In the first case 2 and 3 have changed places in mine, so my order holds, and their 5 goes in
// behind 3, its neighbour in theirs.
test.each([
  [
    'what both add, change, remove and move',
    entries([1, 'one'], [2, 'two'], [3, 'three'], [4, 'four']),
    entries([1, 'one'], [2, 'theirs'], [3, 'three'], [5, 'theirs']),
    entries([undefined, 'new'], [3, 'mine'], [2, 'two'], [4, 'mine'], [undefined, 'new']),
    entries([undefined, 'new'], [3, 'mine'], [5, 'theirs'], [2, 'theirs'], [undefined, 'new']),
  ],
  [
    'their order, where I have moved nothing',
    entries([1, 'one'], [2, 'two'], [3, 'three']),
    entries([3, 'three'], [4, 'theirs'], [1, 'one'], [2, 'two']),
    entries([1, 'one'], [0, 'new'], [2, 'mine'], [3, 'three'], [0, 'new']),
    entries([3, 'three'], [0, 'new'], [4, 'theirs'], [1, 'one'], [0, 'new'], [2, 'mine']),
  ],
  ['the only entry, removed by them', entries([1, 'one']), [], entries([1, 'mine'], [undefined, 'new']), entries([undefined, 'new'])],
  [
    'an entry under 0',
    entries([0, 'none'], [1, 'one']),
    entries([0, 'none'], [1, 'theirs']),
    entries([0, 'mine'], [1, 'one']),
    entries([0, 'mine'], [1, 'theirs']),
  ],
  ['ids', [1, 2, 3], [2, 3, 4], [5, 1, 3, 6], [5, 3, 6, 4]],
  [
    'entries that hold only the id of something else',
    [{ TypeID: 1 }, { TypeID: 2 }],
    [{ TypeID: 2 }, { TypeID: 3 }],
    [{ TypeID: 1 }, { TypeID: 2 }, { TypeID: 4 }, { TypeID: 3 }],
    [{ TypeID: 2 }, { TypeID: 4 }, { TypeID: 3 }],
  ],
  [
    'nothing tells them apart, so that mine holds',
    [{ name: 'yes' }, { name: 'no' }],
    [{ name: 'yes' }],
    [{ name: 'Yes' }, { name: 'no' }],
    [{ name: 'Yes' }, { name: 'no' }],
  ],
])('lays the changes of a list over what others have saved: %s', (_, loaded: unknown, theirs: unknown, mine: unknown, both: unknown) => {
  expect(withChanges({ Rules: theirs }, { Rules: loaded }, { Rules: mine })).toEqual({ Rules: both })
})

test('lists within lists are merged too, also by ids that stand behind others', () => {
  // `SurveyID` comes first, yet `SurveyPageID` is the key, because the list's name contains the
  // longer `SurveyPage`.
  const page = (PageID: number, ...SurveyQuestions: object[]) => ({ SurveyPages: [{ SurveyID: 1, SurveyPageID: PageID, SurveyQuestions }] })
  const one = { BasedOnQuestionID: 6, SurveyQuestionID: 1, Question: 'Old' }
  const two = { BasedOnQuestionID: 7, SurveyQuestionID: 2, Question: 'Old' }
  // Shares `BasedOnQuestionID` 7 with `two`, which rules that member out as the key although it
  // stands first.
  const theirs = { ...two, Question: 'Theirs', SurveyQuestionID: 3 }
  const mine = { Question: 'New' }
  expect(withChanges(page(1, two, theirs), page(1, one, two), page(1, one, { ...two, Question: 'Mine' }, mine))).toEqual(
    page(1, { ...two, Question: 'Mine' }, mine, theirs),
  )
})
