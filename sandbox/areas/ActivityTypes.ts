/*
 * Lets staff list the activity types in a table and offers an editor for their fields. An edited
 * type passes through complaint, which returns the first thing wrong with it; afterSave then
 * stamps it and stores its document requirements and audience, which live outside the type. The
 * recording flags come from a shared constant, which thereby decides both which flags can be
 * edited and which methods the table shows.
 */
import type { RecordingFlag } from '#contract/AddActivity'
import { lackOfActivityType, type CatalogueActivityType, type EditedActivityType } from '#contract/Catalogues'
import { recordingLabels } from '#contract/PlanEditor'
import { activityTypes } from '../data/activities'
import { saveAudience } from '../data/audiences'
import { constants } from '../data/constants'
import { defaultDocRequirements, docRequirements, saveDefaultRequirements } from '../data/docRequirements'
import { unitByID } from '../data/units'
import type { Answers } from '../server/answers'
import { activityImageUrl } from '../server/content'
import { isStaff } from '../server/who'
import { table } from '../tables/table'
import { moment } from '../tools/dates'
import { editor } from '../workstation/editor'

const methods = constants.IPAT.ActTypeAllowTypesMapping
const flags = Object.keys(methods) as RecordingFlag[]
const roles = ['CountUnitID', 'ActionUnitID', 'DurationUnitID', 'DistanceUnitID', 'AttendanceUnitID', 'CalorieUnitID'] as const

function complaint(type: CatalogueActivityType, { IPATDocRequirements = [] }: EditedActivityType) {
  // A role without a unit yields an empty list, which flatMap drops, so empty roles do not count
  // as duplicates below.
  const chosen = roles.flatMap((role) => type[role] || [])
  const asked = IPATDocRequirements.map((each) => each.DocRequirementID)
  if (!chosen.every(unitByID) || !asked.every(docRequirements.find)) return 'The type names something that does not exist.'
  // With unit 5 both for count and for distance, chosen is [5, 5]: the set holds one, the list
  // two, and the type is refused.
  if (new Set(chosen).size < chosen.length) return 'A unit can play only one role.'
  if (new Set(asked).size < asked.length) return 'A document requirement stands twice among the defaults.'
  // A missing number counts as 0 and passes; -1 and 1.5 do not.
  if (![type.ForcedDuration, type.SortOrder].every((number) => Number.isInteger(number ?? 0) && (number ?? 0) >= 0))
    return 'Forced duration and sort order must be whole numbers, 0 or more.'
  return lackOfActivityType(type)
}

export const answers: Answers = {
  ...table('CRUD\\ActivityTypes', {
    stored: activityTypes,
    columns: { ActivityTypeID: 'key', Type: 'text', Methods: 'shown', SortOrder: 'number', DateModified: 'stamp' },
    // Worked out from the flags that are set, so the column cannot disagree with them.
    derived: (type) => ({ Methods: flags.flatMap((flag) => (type[flag] ? recordingLabels[methods[flag]] : [])).join(', ') }),
    mayRead: isStaff,
  }),

  ...editor('ActivityType', {
    stored: activityTypes,
    fields: [
      ...roles,
      ...flags,
      ...(['Type', 'ImageUrl', 'Verb', 'RecordAction', 'CountUnitMax', 'DurationUnitMax', 'DistanceUnitMax', 'CalorieUnitMax'] as const),
      ...(['MaxSpeed', 'MaxDistance', 'DeviceEventRegEx', 'DocName', 'DocReequirementName', 'WorkerDocHelp'] as const),
      ...(['RelatedObjectName', 'DoNotPayout', 'IsActivityDateAfterDuration', 'ForcedDuration', 'SortOrder'] as const),
    ],
    blank: () => ({ DateAdded: moment(0) }),
    complaint,
    afterSave(type, { IPATDocRequirements, CyberFilters }) {
      type.DateModified = moment(0)
      // Members' screens draw a picture for every type.
      type.ImageUrl ||= activityImageUrl('exercise', '55635a')
      // Requirements that were not sent stay as they are, while an empty list is saved and
      // replaces them.
      if (IPATDocRequirements) saveDefaultRequirements(type.ActivityTypeID, IPATDocRequirements)
      saveAudience('ActivityType', type.ActivityTypeID, CyberFilters)
    },
    // A type without defaults shows an empty list, so the form has something to fill.
    view: (type) => ({ ...type, IPATDocRequirements: defaultDocRequirements.current.get(type.ActivityTypeID) ?? [] }),
  }),
}
