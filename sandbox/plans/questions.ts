import { isDeepStrictEqual } from 'node:util'
import type { AttestationQuestion } from '#contract/AddActivity'
import { inOrder, sameID, type Plan, type PlanObjectID, type StoredIPAT } from '#contract/Plan'
import { questionsOf } from '#contract/planChecks'
import { plans } from '../data/plans'
import type { Call } from '../server/answers'
import { isStaff } from '../server/who'
import { nextID } from './rules'

const holdersOf = (id: PlanObjectID | null | undefined) =>
  plans.current.flatMap((plan) => plan.IPATs.flatMap(questionsOf)).filter((each) => sameID(each.SurveyQuestionID, id))

/** The id that was typed in place of the question's own. */
function overwritten({ SurveyQuestionID, SurveyQuestion }: AttestationQuestion) {
  const typed = String(SurveyQuestion.SurveyQuestionID ?? '').trim()
  return sameID(typed, SurveyQuestionID) ? '' : typed
}

export function overwritingComplaint(plan: Plan, call: Call) {
  const ids = inOrder(plan).flatMap(questionsOf).map(overwritten).filter(Boolean)
  if (ids.length && !isStaff(call)) return 'You may not overwrite another question.'
  const unknown = ids.find((id) => !holdersOf(id).length)
  return unknown && `No attestation has a question with the SurveyQuestionID ${unknown}.`
}

/** Wherever the questions stand whose ids were typed, they now read as in this plan. */
export function overwriteQuestions(plan: Plan) {
  for (const sent of inOrder(plan).flatMap(questionsOf).filter(overwritten)) {
    for (const holder of holdersOf(overwritten(sent)))
      holder.SurveyQuestion = { ...sent.SurveyQuestion, SurveyQuestionID: holder.SurveyQuestionID }
  }
}

/** An entry's questions as they are stored: new ones numbered, deleted ones gone. */
export const savedQuestions = (entry: StoredIPAT, before: StoredIPAT | undefined, IPATID: PlanObjectID, call: Call) =>
  questionsOf(entry).map((sent): AttestationQuestion => {
    const old = before?.AttestationQuestions?.find((each) => each.AttestationQuestionID === sent.AttestationQuestionID)
    const target = isStaff(call) && overwritten(sent) ? holdersOf(overwritten(sent))[0] : undefined
    // An ordinary edit of a question that two entries share stays in this one.
    const keepsID = old && (holdersOf(old.SurveyQuestionID).length < 2 || isDeepStrictEqual(old.SurveyQuestion, sent.SurveyQuestion))
    const SurveyQuestionID = target?.SurveyQuestionID ?? (keepsID ? old.SurveyQuestionID : nextID())
    const SurveyQuestion = { ...sent.SurveyQuestion, SurveyQuestionID }
    return { ...sent, AttestationQuestionID: old?.AttestationQuestionID ?? nextID(), IPATID, SurveyQuestionID, SurveyQuestion }
  })
