import type { Answers } from '../answers'
import { auth } from './Auth'
import { menu } from './Menu'

/** Every answer by its endpoint. */
export const answers: Answers = {
  ...auth,
  ...menu,
}
