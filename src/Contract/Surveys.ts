/** A question as it was answered, in a survey or an attestation. */
export interface SurveyAnswerRow {
  Question: string
  /** "yes_no", "true_false", "multiple_choice", "multicheck" and others. */
  Type: string
  /** The console has a chart for it. */
  HasChart?: boolean
  /** "1" or "0" for yes or no, true or false; the name of the chosen option, or of several. */
  Answer?: string | string[]
  SubmissionDateTime?: string
  AnswerOptions?: { name: string }[]
  /** One for each time that it was answered. */
  PreviousAnswers?: { Answer: string | string[]; SubmissionDateTime: string }[]
}
