/*
 * Lets staff maintain challenge templates, their tags and the strategies that bundle templates.
 * The `table` entries serve grids, and the `editor` entries take a check, the defaults for a new
 * record and a step to run after saving. Tags have no store of their own: they live in the list on
 * their template, so their grid flattens those lists and writes back into them. The two complaint
 * functions return a text to refuse a record and nothing to accept it.
 */
import type { ChallengeStrategy } from '#contract/ChallengeStrategies'
import type { ChallengeTemplateItem, ChallengeTemplateTag } from '#contract/ChallengeTemplates'
import { isBlank } from '#contract/rows'
import { saveAudience } from '../data/audiences'
import { challengeByID } from '../data/challenges'
import { challengeStrategies } from '../data/challengeStrategies'
import { billingTypes, challengeTemplates, type ChallengeTemplateRecord } from '../data/challengeTemplates'
import { unitByID, units } from '../data/units'
import { ok, refuse, type Answers } from '../server/answers'
import { remembered } from '../server/state'
import { isStaff } from '../server/who'
import { shareOfMenu } from '../shares/menuShares'
import { noAccess, table } from '../tables/table'
import { pick } from '../tools/pick'
import { editor } from '../workstation/editor'

shareOfMenu('ChallengeTemplates', (call) => (isStaff(call) ? { ChallengeTemplateBillingTypes: billingTypes } : {}))

function templateComplaint({ Name, BillingTypeID, ChallengeID, BaseUnitID }: ChallengeTemplateItem) {
  if (!Name?.trim()) return 'A template needs a name.'
  if (!billingTypes.includes(BillingTypeID)) return 'Please choose a billing type.'
  // A template may go without a challenge, though no strategy can then newly take it up. An
  // unknown ID and a challenge of another type fail the same comparison.
  if (!isBlank(ChallengeID) && challengeByID(ChallengeID!)?.Type !== 'challenge') return 'There is no challenge with this ID.'
  if (!isBlank(BaseUnitID) && !unitByID(BaseUnitID)) return 'There is no base unit with this ID.'
}

const templateIDsOf = (strategy?: ChallengeStrategy) => strategy?.ChallengeStrategyChallenges.map((each) => each.ChallengeTemplateID) ?? []

function strategyComplaint(strategy: ChallengeStrategy) {
  if (!strategy.Name?.trim()) return 'A strategy needs a name.'
  const ids = templateIDsOf(strategy)
  // For the IDs 4 and 4 the set has size 1 against a length of 2, so the strategy is refused.
  if (new Set(ids).size < ids.length) return 'A strategy holds each template once.'
  const before = templateIDsOf(challengeStrategies.find(strategy.ChallengeStrategyID))
  // Only added templates are examined, so a strategy stays editable after one of its templates is
  // deleted. If it held 1 and 3 and now sends 1, 3 and 5, just 5 is looked up. `find` is passed
  // bare, so it must work without `this` and ignore the index that `map` adds.
  const added = ids.filter((id) => !before.includes(id)).map(challengeTemplates.find)
  // An ID without a template fails at `?.` already, so `IsDeleted` is read from a real template
  // only.
  if (added.some((template) => !template?.ChallengeID || template.IsDeleted)) return 'One of the templates is deleted, or has no challenge.'
}

/** Above those of the samples. */
const tagIDs = remembered(() => ({ last: 1000 }))
const tagsOf = ({ ChallengeTemplateID }: ChallengeTemplateTag) => challengeTemplates.find(ChallengeTemplateID)!.ChallengeTags
const placeOf = (tag: ChallengeTemplateTag) => tagsOf(tag).findIndex((each) => each.ChallengeTagID === tag.ChallengeTagID)

export const answers: Answers = {
  ...table('CRUD\\ChallengeTemplates', {
    rows: () => challengeTemplates.current,
    columns: {
      ChallengeTemplateID: 'key',
      Name: 'text',
      ChallengeID: 'number',
      BillingTypeID: 'text',
      SortOrder: 'number',
      IsBrivance: 'flag',
      IsDeleted: 'flag',
    },
    mayRead: isStaff,
  }),

  ...editor<'ChallengeTemplate', ChallengeTemplateRecord>('ChallengeTemplate', {
    stored: challengeTemplates,
    fields: [
      'ChallengeID',
      'BaseUnitID',
      'IsBrivance',
      'Name',
      'Description',
      'RecommendedPrizes',
      'PhotoURL',
      'SortOrder',
      'BillingTypeID',
      'MarketingNoun',
      'MarketingVerbParticiple',
      'Objective',
      'IsDeleted',
    ],
    // `ChallengeTags` is not among the fields above, since tags are edited through their own
    // table. It has to start as a list, because that table maps over it for every template.
    blank: () => ({
      ChallengeID: null,
      IsBrivance: false,
      Description: '',
      RecommendedPrizes: null,
      PhotoURL: '',
      ChallengeTags: [],
      IsDeleted: false,
    }),
    complaint: templateComplaint,
    afterSave(saved) {
      saved.BaseUnitID ??= units.point
      // A template without an order goes last: if the highest is 40 it gets 50. An order of 0
      // counts as given and stays.
      saved.SortOrder ??= Math.max(...challengeTemplates.current.map(({ SortOrder }) => SortOrder ?? 0)) + 10
    },
  }),

  ...table('CRUD\\ChallengeTemplateTags', {
    columns: { ChallengeTagID: 'key', Name: 'text' },
    parent: { key: 'ChallengeTemplateID', allows: (id) => !!challengeTemplates.find(id) },
    required: ['Name'],
    mayRead: isStaff,
    mayWrite: isStaff,
    // A stored tag knows only its ID and name. The template's ID is added to the row so that
    // `tagsOf` can find the way back when it is saved or removed.
    rows: () =>
      challengeTemplates.current.flatMap(({ ChallengeTemplateID, ChallengeTags }) =>
        ChallengeTags.map((tag) => ({ ...tag, ChallengeTemplateID })),
      ),
    save(tag, _, before) {
      // A known tag keeps its ID and a new one takes the next number, 1001 at first. Trimming
      // relies on `Name` being required above.
      const saved = { ChallengeTagID: before?.ChallengeTagID ?? ++tagIDs.current.last, Name: tag.Name.trim() }
      // An edited tag is replaced where it stands. A new one is written at the index equal to the
      // length, which appends it: with two tags, at index 2.
      tagsOf(tag)[before ? placeOf(before) : tagsOf(tag).length] = saved
      return { ...tag, ...saved }
    },
    remove: (tag) => tagsOf(tag).splice(placeOf(tag), 1),
  }),

  'Workstation\\ChallengeTemplateChoices'(_, call) {
    if (!isStaff(call)) return refuse(noAccess)
    // Deleted templates are included with their flag, since a strategy may still hold one.
    const choices = challengeTemplates.current.map((each) =>
      pick(each, ['ChallengeTemplateID', 'ChallengeID', 'Name', 'PhotoURL', 'IsDeleted']),
    )
    return ok(Object.fromEntries(choices.map((each) => [each.ChallengeTemplateID, each])))
  },

  ...table('CRUD\\ChallengeStrategies', {
    stored: challengeStrategies,
    columns: { ChallengeStrategyID: 'key', Name: 'text', Templates: 'shown' },
    // The names are looked up rather than stored, so they follow a renamed template. An ID that is
    // not found leaves an empty place between the commas.
    derived: (strategy) => ({
      Templates: templateIDsOf(strategy)
        .map((id) => challengeTemplates.find(id)?.Name)
        .join(', '),
    }),
    mayRead: isStaff,
  }),

  ...editor('ChallengeStrategy', {
    stored: challengeStrategies,
    fields: ['Name', 'DescriptionHTML', 'ChallengeStrategyChallenges'],
    blank: () => ({ ChallengeStrategyChallenges: [] }),
    complaint: strategyComplaint,
    // The filters are not among the fields above: they are stored apart as an audience under the
    // strategy's ID, hence after the save.
    afterSave: ({ ChallengeStrategyID }, { CyberFilters }) => saveAudience('ChallengeStrategy', ChallengeStrategyID, CyberFilters),
  }),
}
