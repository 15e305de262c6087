import type { Answers } from '../answers'
import { actAs } from './ActAs'
import { addActivity } from './AddActivity'
import { auth } from './Auth'
import { help } from './Help'
import { crud } from './Crud'
import { menu } from './Menu'
import { mobileApp } from './MobileApp'
import { portal } from './Portal'
import { timeline } from './Timeline'
import { resources } from './Resources'

/** Every answer by its endpoint. */
export const answers: Answers = {
  ...actAs,
  ...addActivity,
  ...auth,
  ...help,
  ...crud,
  ...menu,
  ...mobileApp,
  ...portal,
  ...timeline,
  ...resources,
}
