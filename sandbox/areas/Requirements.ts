/*
 * Lists a member's requirements as active, upcoming and completed, along with the server's time,
 * as long as AllowRequirements is on for the member.
 */
import { whileOffered } from '../accounts/products'
import { ok } from '../server/answers'
import { phasesOf } from '../challenges/view'
import { moment } from '../tools/dates'
import { individual } from '../server/who'

export const answers = whileOffered('AllowRequirements', {
  'Requirements\\RequirementList': (_, call) => {
    const { active, upcoming, completed } = phasesOf('requirement', individual(call)!)
    return ok({ Requirements: active, RequirementsUpcoming: upcoming, RequirementsCompleted: completed, ServerDate: moment(0) })
  },
})
