import type { Answers } from '../answers'
import { actAs } from './ActAs'
import { addActivity } from './AddActivity'
import { auth } from './Auth'
import { help } from './Help'
import { crud } from './Crud'
import { dashboard } from './Dashboard'
import { menu } from './Menu'
import { merchMall } from './MerchMall'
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
  ...dashboard,
  ...menu,
  ...merchMall,
  ...mobileApp,
  ...portal,
  ...timeline,
  ...resources,
}
