/*
 * Seeds the challenge templates and links each to the challenge that it copies from, found by name
 * among those without an organisation. customChallenge supplies a blank one for a template that
 * has no such challenge. At the end, an organisation with a few accounts is registered for trying
 * out challenges.
 */
import type { ChallengeTemplateItem, ChallengeTemplateTag } from '#contract/ChallengeTemplates'
import { planCounting } from '../challenges/measures'
import { posterUrl } from '../pages/poster'
import { records } from '../tables/records'
import { day } from '../tools/dates'
import { challenges, type ChallengeRecord } from './challenges'
import { orgAdmin } from './permissions'
import { addSamples } from './samples'
import { units } from './units'

export interface ChallengeTemplateRecord extends ChallengeTemplateItem {
  /**
   * The template's number is left out, as the tags sit inside their template.
   */
  ChallengeTags: Omit<ChallengeTemplateTag, 'ChallengeTemplateID'>[]
}

/**
 * The first one is what a sample gets unless it says otherwise.
 */
export const billingTypes = ['Included', 'On Demand', 'Premium']

type Sample = [Name: string, text: string, PhotoURL: string, themes: string[], more?: Partial<ChallengeTemplateRecord>]

/**
 * The place in this list becomes the ChallengeTemplateID, which strategies and BasedOnTemplateID
 * refer to, so add new ones at the end.
 */
const samples: Sample[] = [
  [
    'Walking Month',
    'Thirty days in which <strong>every mile on foot</strong> counts.',
    posterUrl('directions_walk', 200),
    ['Walking', 'Outdoors'],
    { RecommendedPrizes: '<ul><li>A pair of walking shoes</li><li>An extra day off</li></ul>' },
  ],
  ['Hydration Week', 'One week, and a point for each day with enough water.', posterUrl('water_drop', 210), ['Nutrition']],
  ['Three-Sport Tour', 'Teams walk, run and ride, a week of each.', posterUrl('directions_bike', 265), ['Walking', 'Cycling', 'Outdoors']],
  ['Twelve Calm Weeks', 'A habit of quiet minutes, built week by week.', posterUrl('self_improvement', 170), ['Mindfulness']],
  [
    'Season of Steps',
    'Three challenges of four weeks, launched at once.',
    posterUrl('directions_run', 15),
    ['Walking'],
    { IsBrivance: true },
  ],
  ['Gym Partners', 'Two weeks of gym visits, by rules agreed with our partners.', posterUrl('fitness_center', 95), ['Fitness']],
  ['Custom Challenge', 'Start from nothing, and choose your own activities and points.', '', []],
]

/**
 * A name without a challenge, such as 'Custom Challenge', gets a null ChallengeID. Tags are
 * numbered per template, so 'Walking' is 10, 30 and 50 in the three that have it; more than ten
 * tags would run into the numbers of the next template.
 */
export const challengeTemplates = records('ChallengeTemplateID', () =>
  samples.map(([Name, text, PhotoURL, themes, more], index): ChallengeTemplateRecord => ({
    ChallengeTemplateID: index + 1,
    ChallengeID: challenges.current.find((each) => each.Name === Name && !each.EmployerID)?.ChallengeID ?? null,
    BaseUnitID: units.point,
    IsBrivance: false,
    Name,
    Description: `<p>${text}</p>`,
    RecommendedPrizes: null,
    PhotoURL,
    ChallengeTags: themes.map((Name, place) => ({ ChallengeTagID: (index + 1) * 10 + place, Name })),
    SortOrder: (index + 1) * 10,
    BillingTypeID: billingTypes[0]!,
    IsDeleted: false,
    ...more,
  })),
)

export const templatesOf = ({ ChallengeID }: ChallengeRecord) =>
  challengeTemplates.current.filter((each) => each.ChallengeID === ChallengeID)

/** What a template without a challenge starts from: four weeks, and nothing that counts yet. */
export function customChallenge(): ChallengeRecord {
  // From day 9 to day 37 is 28 days. The challenge and its single period share the span, so they
  // start and end together.
  const span = { StartDate: `${day(9)} 00:00:00`, EndDate: `${day(37)} 00:00:00` }
  // The zeros mark it as not stored: copyMessages takes a ChallengeID of 0 as the sign to add the
  // usual triggers.
  return {
    ChallengeID: 0,
    ChallengeIDLong: '',
    Type: 'challenge',
    Name: '',
    EmployerID: 0,
    InviteDate: `${day(7)} 00:00:00`,
    ...span,
    JoinMinutesPastStart: -1,
    AfterChallengeSyncMinutes: 3 * 24 * 60,
    ShowRules: true,
    ShowLeaderboard: true,
    EnableChat: true,
    IsTeam: false,
    AllowTeamCaptains: 0,
    periods: [{ ChallengePlanID: 0, PlanID: 0, ...span, Target: 100, IsEditable: true, plan: planCounting(0) }],
    teams: [],
    members: [],
  }
}

addSamples('Challenges', (add) => {
  // The organisation comes first because the accounts need its EmployerID.
  const { EmployerID } = add.organization('Foxglove Games', {
    BillChallengesOnDemand: true,
    groups: [{ Name: 'Everybody', AnyoneCanCreateChallenges: true, AnyoneCanCreateChallengesMax: 2 }],
  })
  // The one account here with administrator permissions; the other three are created without a
  // permission list.
  add.account('referee@example.com', 'Rhoda', 'Finch', EmployerID, { EmployeePermissionList: orgAdmin })
  add.account('challenger@example.com', 'Cal', 'Whitby', EmployerID)
  add.account('rival@example.com', 'Rui', 'Tavares', EmployerID)
  add.account('runnerup@example.com', 'Runa', 'Eklund', EmployerID)
})
