import type { Answers } from '../answers'
import { addActivity } from './AddActivity'
import { auth } from './Auth'
import { menu } from './Menu'
import { timeline } from './Timeline'

/** Every answer by its endpoint. */
export const answers: Answers = {
  ...addActivity,
  ...auth,
  ...menu,
  ...timeline,
}
