import type { Answers } from '../answers'
import { addActivity } from './AddActivity'
import { auth } from './Auth'
import { help } from './Help'
import { crud } from './Crud'
import { menu } from './Menu'
import { mobileApp } from './MobileApp'
import { timeline } from './Timeline'
import { resources } from './Resources'

/** Every answer by its endpoint. */
export const answers: Answers = {
  ...addActivity,
  ...auth,
  ...help,
  ...crud,
  ...menu,
  ...mobileApp,
  ...timeline,
  ...resources,
}
