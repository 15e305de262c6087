import type { Individual } from '#contract/Menu'
import { activityTypeByID, entriesOf } from '../data/activities'
import { addRecord } from '../data/activityRecords'
import { units } from '../data/units'
import { moment } from '../tools/dates'

const assessmentType = 31

/** Where a member's plan pays for health assessments, the server reports them itself. */
export function creditAssessment(member: Individual) {
  if (!entriesOf(member).some((each) => each.ActivityTypeID === assessmentType)) return
  addRecord(member, activityTypeByID(assessmentType)!, moment(0), [{ BaseUnitID: units.time, Value: 1, Title: null }], {
    IsSelfReported: false,
    Deletable: false,
  })
}
