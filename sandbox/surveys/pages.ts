/*
 * Turns the pages that an editor sends into pages to store, either in place or as a copy. Each
 * question starts from its stored original and is overlaid with what the sender may set. The ids
 * given to copied questions are collected on the way, and the hide rules are rewritten with them
 * afterwards, once all pages are built.
 */
import { hasLostItsAnswer, questionsNamedBy, renumbered } from '#contract/hideRules'
import type { EditablePage, EditableQuestion } from '#contract/SurveyEditing'
import type { StoredPage, StoredQuestion, StoredSurvey } from '../data/surveys'
import { remembered } from '../server/state'
import { pick } from '../tools/pick'

const wording = [
  'Question',
  'Subtext',
  'Type',
  'SubType',
  'AnswerOptions',
  'Min',
  'Max',
  'Step',
  'Required',
  'AllowNoResponse',
  'AllowNotSure',
] as const
const internals = ['BasedOnQuestionID', 'WeightCategory', 'SavePropertyName', 'SaveObjectName'] as const

/** For pages and questions, above those of the samples. */
const ids = remembered(() => ({ last: 100_000 }))
/**
 * Counts up before it gives, so the first id is 100001.
 */
const nextID = () => ++ids.current.last

export const keptQuestions = (page: EditablePage) => page.SurveyQuestions.filter(({ IsDeleted }) => !IsDeleted)
export const storedQuestions = (pages: StoredPage[]) => pages.flatMap((page) => page.SurveyQuestions)

/** Pages as they are stored. What the sender has no say in comes from `source`, with which a copy shares no id. */
export function savedPages(pages: EditablePage[], source: StoredSurvey, { isCopy, byStaff }: { isCopy: boolean; byStaff: boolean }) {
  const originals = new Map(storedQuestions(source.SurveyPages).map((question) => [question.SurveyQuestionID, question]))
  const newIDs = new Map<number, number>()

  function savedQuestion(sent: EditableQuestion): StoredQuestion {
    const original = originals.get(sent.SurveyQuestionID!)
    const SurveyQuestionID = original && !isCopy ? original.SurveyQuestionID : nextID()
    // Later spreads win, and the id stands last so that nothing before it can replace it. The
    // stored `step` is cleared because the editor sends it as `Step`.
    const question = { ...original, step: undefined, ...pick(sent, wording), ...(byStaff && pick(sent, internals)), SurveyQuestionID }
    const formerly = [...(original?.FormerOptions ?? []), ...(original?.AnswerOptions ?? []).map(({ name }) => name)]
    // Options A and B that come back as B and C leave A as a former one. A former name that is
    // offered again leaves the list.
    question.FormerOptions = [...new Set(formerly)].filter((name) => !question.AnswerOptions?.some((option) => option.name === name))
    if (original && isCopy) {
      newIDs.set(original.SurveyQuestionID, SurveyQuestionID)
      // A question that already names its origin keeps it, so a copy of a copy still points to the
      // first.
      question.BasedOnQuestionID ??= original.SurveyQuestionID
    }
    // Without the clone, nested values such as the answer options would be shared with the
    // original.
    return structuredClone(question)
  }

  function savedPage(sent: EditablePage): StoredPage {
    const original = source.SurveyPages.find((each) => each.SurveyPageID === sent.SurveyPageID)
    // Others than staff can't change a rule: the stored one stays, and a page of theirs that is
    // new has none.
    const HideExpression = (byStaff ? sent : original)?.HideExpression
    return {
      SurveyPageID: original && !isCopy ? original.SurveyPageID : nextID(),
      Name: sent.Name ?? '',
      HeaderHTML: sent.HeaderHTML,
      HideExpression: hasLostItsAnswer({ ...sent, HideExpression }, source.SurveyPages, pages) ? undefined : HideExpression,
      SurveyQuestions: keptQuestions(sent).map(savedQuestion),
    }
  }

  const saved = pages.filter((page) => keptQuestions(page).length).map(savedPage)
  /** Whoever comes to a page has answered the earlier ones alone. */
  function ruleOf({ HideExpression = '' }: StoredPage, index: number) {
    const earlier = new Set(storedQuestions(saved.slice(0, index)).map((each) => each.SurveyQuestionID))
    const rule = renumbered(HideExpression, newIDs)
    // One question that is gone, or that is on this page or a later one, costs the page its whole
    // rule.
    return questionsNamedBy(rule).every((id) => earlier.has(id)) ? rule : ''
  }
  return saved.map((page, index) => ({ ...page, HideExpression: ruleOf(page, index) || undefined }))
}
