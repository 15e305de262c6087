/*
 * Covers the editing helpers that change a survey in place, and the copy that is made of it for a
 * save.
 */
import { expect, test } from 'vitest'
import type { EditableQuestion, EditableSurvey } from '#contract/SurveyEditing'
import { formatSurveyForSave, listItemUp, updateQuestionType } from './editing'

const question = (Question: string, more: Partial<EditableQuestion> = {}): EditableQuestion => ({ Question, Type: 'text', ...more })

test('a question moves past its shown neighbour, and a save numbers the deleted one too', () => {
  const SurveyQuestions = [question('a', { scorable: true, notes: true }), question('b', { IsDeleted: true }), question('c')]
  // Shown are `a` and `c`, so position 1 is `c`. It swaps with `a`, and the deleted `b` stays
  // between them.
  listItemUp(SurveyQuestions, 1)
  const sent = formatSurveyForSave({ StartDate: '2024-03-07 09:05:00', SurveyPages: [{ SurveyQuestions }] } as EditableSurvey)
  expect(sent.SurveyPages![0]!.SurveyQuestions.map((each) => each.Question + each.SortOrder)).toEqual(['c1', 'b2', 'a3'])
  // The copy still has both keys, set to undefined, and they vanish only when it is turned into
  // JSON.
  expect(JSON.stringify(sent)).not.toMatch(/scorable|notes/)
  expect(sent.DateDescription).toBe('3/7/2024 9:05 am')
  expect(formatSurveyForSave({} as EditableSurvey).DateDescription).toBe('')
})

test.each([
  ['multiple_choice', 'yes_no', ['Yes', 'No']],
  ['multiple_choice', 'multicheck', ['Soup']],
  ['text', 'multicheck', ['Answer', 'Another Answer']],
  ['multicheck', 'datepicker', ['Soup']],
  ['multicheck', 'text', undefined],
] as const)('a question of %s that becomes %s has the options %j', (before, Type, names) => {
  // `Soup` stands for typed answers: it survives between two types with answers of their own, and
  // a change to `datepicker` leaves it untouched.
  const changed = question('', { Type, AnswerOptions: [{ name: 'Soup' }] })
  updateQuestionType(changed, before)
  expect(changed.AnswerOptions?.map(({ name }) => name)).toEqual(names)
})
