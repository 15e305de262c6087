import { ok, type Answers } from '../answers'
import { planEntries } from '../data/activities'

export const addActivity: Answers = {
  'AddActivity\\AvailableActivityTypes': () => ok({ ipats: planEntries.current, attestationQuestions: {} }),
}
