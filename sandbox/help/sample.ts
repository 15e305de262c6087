/** A panel's sample texts. Variables stand in double brackets. */
export interface Sample {
  title: string
  questions?: [question: string, answer: string][]
  slides?: string[]
}

/** By HelpPanelID. */
export type Help = Record<string, Sample>

export const brief = (title: string, question: string, answer: string): Sample => ({ title, questions: [[question, `<p>${answer}</p>`]] })
