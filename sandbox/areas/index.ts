import { ok, type Answers } from '../answers'
import { openSession } from '../sessions'
import { menu } from './Menu'

/** Every answer by its endpoint. */
export const answers: Answers = {
  'Auth\\AuthMobileSession': () => ok({ handle: openSession().handle }),
  ...menu,
}
