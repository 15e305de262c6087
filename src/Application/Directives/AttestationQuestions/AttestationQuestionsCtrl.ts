/*
 * Derives the progress of an attestation from the answers in the host's records, and gives the
 * host the two setters that change them. The setters write straight into `signatureObj` and
 * `control.model`, so there is nothing to copy back.
 */
import { watchEffect } from 'vue'
import type { AttestationForm, AttestationQuestion, Signature } from '#contract/AddActivity'
import { attests, isAnswer } from '#contract/questions'
import type { Answer } from '#contract/Surveys'
import { validateAns } from '../SurveyPage/checks'

/** Keeps the answers and the signature in the host's records, and notes on each entry how far the member has come with it. */
export default function AttestationQuestionsCtrl(host: {
  questions: AttestationQuestion[]
  signatureObj: Signature
  control: AttestationForm
}) {
  watchEffect(() => {
    const { questions, control } = host
    Object.assign(control, { questions, surveyLength: questions.length, answerCount: Object.keys(control.model).length })
    for (const entry of questions) {
      const answer = control.model[entry.AttestationQuestionID]
      // An answer for which `validateAns` returns something counts in `answerCount`, yet leaves
      // `answered` false.
      entry.answered = isAnswer(answer) && !validateAns(answer, entry.SurveyQuestion)
      entry.answerCorrect = isAnswer(answer) ? attests(entry.SurveyQuestion, answer) : undefined
    }
  })

  return {
    sign: (data: string | undefined) => void (host.signatureObj.data = data),
    setAnswer({ AttestationQuestionID: id }: AttestationQuestion, answer: Answer | undefined) {
      // The key is removed rather than set to undefined, because `answerCount` counts keys.
      if (isAnswer(answer)) host.control.model[id] = answer
      else delete host.control.model[id]
    },
  }
}
