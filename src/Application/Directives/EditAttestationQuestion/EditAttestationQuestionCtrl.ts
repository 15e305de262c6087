/*
 * Offers the question types and the actions by which a plan entry's attestation questions are
 * added, opened, deleted and closed. The actions change the objects they are given and send
 * nothing, so keeping the result is up to the caller.
 */
import type { Choice } from '#app/Services/Forms/choices'
import { usualOptions } from '#app/Utility/answerOptions'
import type { AttestationQuestion } from '#contract/AddActivity'
import type { StoredIPAT } from '#contract/Plan'
import type { Question, QuestionType } from '#contract/Surveys'

export const questionTypes: Choice<QuestionType>[] = [
  { label: 'Multiple Choice', value: 'multiple_choice' },
  { label: 'Multi-Check', value: 'multicheck' },
  { label: 'Yes or No', value: 'yes_no' },
  { label: 'True or False', value: 'true_false' },
]

/** Options that a question has stay, whatever its type becomes. */
function initQuestionType(question: Question) {
  // Fills in only null or undefined; an empty list stays empty.
  question.AnswerOptions ??= usualOptions(question)
}

/** Edits the attestation questions of a plan's entry in place. */
export default function EditAttestationQuestionCtrl() {
  return {
    updateQuestionType: initQuestionType,

    // Starts without answer options; they are filled in once the question is opened for editing or
    // its type is updated.
    createNewAttestationQuestion(ipat: StoredIPAT) {
      const question: AttestationQuestion = {
        AttestationQuestionID: 0,
        IPATID: ipat.PlanActivityTypeID,
        SurveyQuestionID: null,
        IsDeleted: 0,
        SurveyQuestion: {
          SurveyQuestionID: null,
          Question: 'A Question',
          Type: 'yes_no',
          editQuestion: true,
          IsDeleted: false,
          AnswerOptions: null,
        },
      }
      // Builds a new array, which also covers an entry that has no questions yet.
      ipat.AttestationQuestions = [...(ipat.AttestationQuestions ?? []), question]
    },

    editAttestationQuestion(question: AttestationQuestion) {
      initQuestionType(question.SurveyQuestion)
      question.editAttestationQuestion = true
    },

    // Only marks the question, which stays in the entry's list, and closes its editor.
    deleteAttestationQuestion(question: AttestationQuestion) {
      Object.assign(question, { IsDeleted: true, editAttestationQuestion: false })
    },

    closeQuestions({ AttestationQuestions = [] }: StoredIPAT) {
      for (const question of AttestationQuestions) delete question.editAttestationQuestion
    },
  }
}
