/*
 * Lets staff list and edit health tags and recommendations, and look up the questions, labels and
 * field names their criteria can mention. The tables read the same stored records that the editors
 * write, so a saved change shows in the list. Before saving, each editor runs a complaint function
 * that returns the first problem as a sentence for the user. A recommendation's address is worked
 * out after saving.
 */
import type { HealthTagRecord } from '#contract/MyHealth'
import type { Recommendation } from '#contract/Recommendations'
import { offeredQuestions } from '../criteria/questions'
import { criteriaComplaint, fieldNames } from '../criteria/references'
import { biometricLabels } from '../data/biometricLabels'
import { constants } from '../data/constants'
import { healthTags } from '../data/healthTags'
import { recommendations } from '../data/recommendations'
import { ok, refuse, type Answers } from '../server/answers'
import { isStaff } from '../server/who'
import { addressOfLinked, linkable } from '../shares/linkable'
import { noAccess, table } from '../tables/table'
import { pick } from '../tools/pick'
import { editor } from '../workstation/editor'

function tagComplaint({ Name, ValueRank, PrimaryPillar, Criteria }: HealthTagRecord) {
  if (!Name?.trim()) return 'A health tag needs a name.'
  // `Number.isInteger` refuses a missing rank, the text "3" and 2.5 alike; 0 and 5 themselves are
  // allowed.
  if (!Number.isInteger(ValueRank) || ValueRank < 0 || ValueRank > 5) return 'The value rank must be a whole number from 0 to 5.'
  // The pillar is optional: an empty one passes, but one that is filled in must be on the list.
  if (PrimaryPillar && !constants.HealthTag.PrimaryPillars.includes(PrimaryPillar)) return 'There is no such pillar.'
  // Tags are not among the permitted kinds, so no tag can depend on another and tags can't form a
  // circle.
  return criteriaComplaint(Criteria, ['question', 'individual'])
}

function recommendationComplaint({ Title, LinkedObjectType, DefaultLinkedObject, LinkedURLExternal, Criteria }: Recommendation) {
  if (!Title?.trim()) return 'A recommendation needs a title.'
  // Having an address is the test of existence here. `afterSave` relies on it when it takes the
  // address of the same object for granted.
  if (DefaultLinkedObject && !addressOfLinked(LinkedObjectType, DefaultLinkedObject)) return 'The linked object does not exist.'
  // The pattern covers the whole text, so other schemes and addresses with a space are refused.
  // Upper and lower case make no difference.
  if (LinkedURLExternal && !/^https?:\/\/\S+$/i.test(LinkedURLExternal)) return 'The external URL must begin with https:// or http://.'
  // A recommendation can build on tags, but not directly on answers: those reach it through a tag.
  return criteriaComplaint(Criteria, ['tag', 'label', 'featureset', 'organization'])
}

export const answers: Answers = {
  'Workstation\\CriteriaLists': (_, call) =>
    isStaff(call) ? ok({ ...fieldNames, linkedObjectTypes: [...linkable.keys()] }) : refuse(noAccess),

  ...table('CRUD\\AssessmentQuestions', {
    columns: { SurveyQuestionID: 'key', Question: 'text', Survey: 'text', Answers: 'text' },
    rows: offeredQuestions,
    mayRead: isStaff,
  }),

  ...table('CRUD\\BiometricLabels', {
    columns: { BiometricLabelID: 'key', Biometric: 'text', Label: 'text' },
    rows: () => biometricLabels.map((label) => pick(label, ['BiometricLabelID', 'Biometric', 'Label'])),
    mayRead: isStaff,
  }),

  ...table('CRUD\\HealthTags', {
    stored: healthTags,
    columns: { HealthTagID: 'key', Name: 'text', FriendlyName: 'text', PrimaryPillar: 'text', ValueRank: 'number', Criteria: 'text' },
    mayRead: isStaff,
  }),

  ...editor('HealthTag', {
    stored: healthTags,
    fields: ['Name', 'Criteria', 'Description', 'PrimaryPillar', 'FriendlyName', 'ValueRank'],
    // `Name` and `ValueRank` get no blank value, and `tagComplaint` refuses a tag without them.
    blank: () => ({ Criteria: '', Description: '', PrimaryPillar: '', FriendlyName: '' }),
    complaint: tagComplaint,
  }),

  ...table('CRUD\\Recommendations', {
    stored: recommendations,
    columns: { RecommendationID: 'key', Title: 'text', Category: 'text', Criteria: 'text' },
    mayRead: isStaff,
  }),

  ...editor('Recommendation', {
    stored: recommendations,
    fields: [
      'Category',
      'Action',
      'Title',
      'CallToAction',
      'LinkedObjectType',
      'DefaultLinkedObject',
      'LinkedURLExternal',
      'Description',
      'Criteria',
    ],
    // `LinkedURL` starts empty here but is missing from `fields`, because `afterSave` sets it.
    blank: () => ({ Description: '', Criteria: '', LinkedURL: '' }),
    complaint: recommendationComplaint,
    // Nobody types the address: it follows the object, stays, or is emptied.
    afterSave(saved, sent) {
      // A linked object decides the address even if an empty one was sent. Without an object, an
      // empty address sent on purpose clears the old one, and anything else leaves it as it was.
      if (saved.DefaultLinkedObject) saved.LinkedURL = addressOfLinked(saved.LinkedObjectType, saved.DefaultLinkedObject)!
      else if (sent.LinkedURL === '') saved.LinkedURL = ''
    },
  }),
}
