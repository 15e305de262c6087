/*
 * Lets staff recalculate an organization's rewards and edit its user groups, the log of their
 * changes and its challenge strategies. The tables come from the table helper, which is handed
 * columns, checks and hooks. The log and the strategies rest on stores of their own, while user
 * groups are read from and written to the acting organization itself. Saving a group also notes
 * its changes, and these notes go to the log.
 */
import type { FeatureSet } from '#contract/Menu'
import type { FeatureSetRow, OrganizationChallengeStrategy } from '#contract/Products'
import { challengeStrategies } from '../data/challengeStrategies'
import { activeGroupsOf, newGroup } from '../data/organizations'
import { membersOf } from '../data/people'
import { keepWorth } from '../payouts/worth'
import { recalculate } from '../plans/reckoning'
import { featureSetChanges, noteChanges } from '../products/changes'
import { productSettings } from '../products/settings'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { actingEmployerID, actingOrganization, isStaff, realIndividual } from '../server/who'
import { groupSettings } from '../shares/groupSettings'
import { records } from '../tables/records'
import { noAccess, ownOrganization, table } from '../tables/table'
import { day, moment, todayIn } from '../tools/dates'

groupSettings.products = productSettings

const attachedStrategies = records('OrganizationChallengeStrategyID', (): OrganizationChallengeStrategy[] => [
  { OrganizationChallengeStrategyID: 1, EmployerID: 1, ChallengeStrategyID: 1, DateAdded: moment(-120) },
])

const forStaff = { mayRead: isStaff, mayWrite: isStaff }
/**
 * Searches the acting organization alone, so the id of another organization's group finds nothing.
 * The checks of the change log rest on this.
 */
const groupOf = (call: Call, id: number) => actingOrganization(call).FeatureSets.find((each) => each.FeatureSetID === id)
/**
 * Flags that a group lacks become false here, so a row has a definite value for them.
 */
const rowOf = ({ FeatureSetID, Name, IsArchived = false, AllowBenefit = false, PlanID }: FeatureSet): FeatureSetRow => ({
  FeatureSetID,
  Name,
  IsArchived,
  AllowBenefit,
  PlanID,
})

export const answers: Answers = {
  'CompanySettings\\Products\\RecalculateOrganization'(_, call) {
    if (!isStaff(call)) return refuse(noAccess)
    return ok({ changedCount: recalculate(membersOf(actingEmployerID(call)), todayIn(call.tz)) })
  },

  ...table('CRUD\\FeatureSets', {
    ...forStaff,
    columns: { FeatureSetID: 'key', Name: 'text', IsArchived: 'flag', AllowBenefit: 'flag', PlanID: 'shown' },
    rows: (call) => actingOrganization(call).FeatureSets.map(rowOf),
    required: ['Name'],
    // Looks at the active groups besides the one being saved, so archiving the last one is
    // refused, while archiving one of two passes.
    complaint({ FeatureSetID, IsArchived }, call) {
      const others = activeGroupsOf(actingOrganization(call)).filter((each) => each.FeatureSetID !== FeatureSetID)
      if (IsArchived && !others.length) return 'An organization needs one user group that is not archived.'
    },
    save({ FeatureSetID, Name, IsArchived, AllowBenefit }, call, known) {
      const group = known ? groupOf(call, FeatureSetID)! : newGroup(Name)
      // The group is changed in place below, so its old values must be copied first, or
      // noteChanges would find no difference.
      const before = { ...group }
      if (!known) actingOrganization(call).FeatureSets.push(group)
      // The change is passed as a function and must not be made earlier, since keepWorth has to
      // wrap it. It gets the members of the whole organization, not just this group's.
      keepWorth(membersOf(actingEmployerID(call)), () => Object.assign(group, { Name, IsArchived, AllowBenefit }))
      noteChanges(group, before, call, known ? [] : ['Created'])
      return rowOf(group)
    },
  }),

  ...table('CRUD\\FeatureSetChanges', {
    ...forStaff,
    stored: featureSetChanges,
    columns: {
      FeatureSetChangeID: 'key',
      FeatureSetID: 'number',
      FeatureSetName: 'shown',
      ChangeDate: 'date',
      Description: 'text',
      ChangedByName: 'name',
    },
    // A row that names no group yet is told so, rather than refused as somebody else's.
    scope: (call) => (row) => !row.FeatureSetID || !!groupOf(call, row.FeatureSetID),
    defaults: (call) => ({ ChangeDate: day(0), ChangedByName: realIndividual(call)!.FullName }),
    required: ['FeatureSetID', 'ChangeDate', 'Description'],
    // The scope lets a row with an empty FeatureSetID through, and this is where such a row gets
    // its message.
    complaint: (row, call) => (groupOf(call, row.FeatureSetID) ? undefined : 'The organization has no such user group.'),
    derived: (row, call) => ({ FeatureSetName: groupOf(call, row.FeatureSetID)?.Name }),
  }),

  ...table('CRUD\\OrganizationChallengeStrategies', {
    ...forStaff,
    stored: attachedStrategies,
    columns: { OrganizationChallengeStrategyID: 'key', ChallengeStrategyID: 'number', Name: 'shown', DateAdded: 'stamp' },
    scope: ownOrganization,
    required: ['ChallengeStrategyID'],
    // The stored row is left out by identity, so saving it again is no duplicate of itself. Only
    // rows of the same employer count, so two organizations may each attach strategy 1.
    complaint({ ChallengeStrategyID, EmployerID }, _, before) {
      if (!challengeStrategies.find(ChallengeStrategyID)) return `There is no challenge strategy with the ID ${ChallengeStrategyID}.`
      const others = attachedStrategies.current.filter((each) => each !== before && each.EmployerID === EmployerID)
      if (others.some((each) => each.ChallengeStrategyID === ChallengeStrategyID)) return 'The organization has this strategy already.'
    },
    derived: (row) => ({ Name: challengeStrategies.find(row.ChallengeStrategyID)?.Name }),
  }),
}
