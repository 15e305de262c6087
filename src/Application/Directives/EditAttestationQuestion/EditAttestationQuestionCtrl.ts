import type { Choice } from '#app/Services/Forms/choices'
import type { AttestationQuestion } from '#contract/AddActivity'
import type { StoredIPAT } from '#contract/Plan'
import { twoWays } from '#contract/questions'
import type { Question, QuestionType } from '#contract/Surveys'

export const questionTypes: Choice<QuestionType>[] = [
  { label: 'Multiple Choice', value: 'multiple_choice' },
  { label: 'Multi-Check', value: 'multicheck' },
  { label: 'Yes or No', value: 'yes_no' },
  { label: 'True or False', value: 'true_false' },
]

export const hasOwnAnswers = ({ Type }: Question) => Type === 'multiple_choice' || Type === 'multicheck'

export const limitsOf = ({ AnswerOptions }: Question): Choice<string>[] => [
  { label: 'No limit', value: '0' },
  ...(AnswerOptions ?? []).map((_, index) => ({ label: String(index + 1), value: String(index + 1) })),
]

/** Options that a question has stay, whatever its type becomes. */
function initQuestionType(question: Question) {
  const names = hasOwnAnswers(question) ? ['Answer', 'Another Answer'] : twoWays[question.Type]
  if (names) question.AnswerOptions ??= names.map((name) => ({ name }))
}

/** Edits the attestation questions of a plan's entry in place. */
export default function EditAttestationQuestionCtrl() {
  return {
    updateQuestionType: initQuestionType,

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
      ipat.AttestationQuestions = [...(ipat.AttestationQuestions ?? []), question]
    },

    editAttestationQuestion(question: AttestationQuestion) {
      initQuestionType(question.SurveyQuestion)
      question.editAttestationQuestion = true
    },

    deleteAttestationQuestion(question: AttestationQuestion) {
      Object.assign(question, { IsDeleted: true, editAttestationQuestion: false })
    },

    closeQuestions({ AttestationQuestions = [] }: StoredIPAT) {
      for (const question of AttestationQuestions) delete question.editAttestationQuestion
    },

    addAnswer(question: Question) {
      question.AnswerOptions = [...(question.AnswerOptions ?? []), { name: '' }]
    },

    /** By its place, since two options may read the same. */
    removeAnswer(question: Question, index: number) {
      question.AnswerOptions?.splice(index, 1)
    },
  }
}
