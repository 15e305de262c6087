/*
 * Offers templates for new challenges and turns what the wizard sends into stored ones. `launch`
 * gets its origin from a template or, to run again, from an old challenge. It applies the settings
 * to a draft and checks them along with each period, and then lets `addCopy` store the result,
 * once for a plain challenge and once per period for a series. All refusals come before the first
 * `addCopy`, so a refused launch adds no challenge.
 */
import { exceedsLimit, type ChallengeTemplate } from '#contract/ChallengeEditing'
import { teamCreation } from '#contract/Challenges'
import type { ParamsOf } from '#contract/endpoints'
import { challengeByID, challengeByLongID, type ChallengeRecord } from '../data/challenges'
import { challengeTemplates, customChallenge, type ChallengeTemplateRecord } from '../data/challengeTemplates'
import { planComplaint } from '../plans/save'
import { ok, refuse, type Call } from '../server/answers'
import { individual, isStaff, may } from '../server/who'
import { day, moment } from '../tools/dates'
import { opaqueID } from '../tools/ids'
import { addCopy } from './copies'
import { pointsCalled } from './measures'
import { copyOfPeriod, editsOf, later, periodComplaint, secondsBetween } from './periods'
import { takeSettings } from './save'
import { nameRefusal } from './teams'
import { asOrigin, detailsOf, mayLaunch, viewOf, visitOf } from './view'

/**
 * Worked out from the numeric id each time, so a template is found again by comparing results.
 */
const longIDOf = ({ ChallengeTemplateID }: ChallengeTemplateRecord) => opaqueID('challenge template', ChallengeTemplateID)
/**
 * A template without a ChallengeID starts from the custom challenge.
 */
const sourceOf = ({ ChallengeID }: ChallengeTemplateRecord) => (ChallengeID ? challengeByID(ChallengeID) : customChallenge())
/**
 * `filter` makes a new array, so sorting it leaves the stored order alone.
 */
const offered = () => challengeTemplates.current.filter((each) => !each.IsDeleted).sort((one, other) => one.SortOrder - other.SortOrder)

export const mayNotLaunch = 'You may not create challenges.'

/** Each is proposed for the week after next. The custom one brings its empty plan, since there is nothing to load it from. */
export const templatesFor = (call: Call) =>
  offered().flatMap((template): ChallengeTemplate[] => {
    const source = sourceOf(template)
    // A template whose challenge can't be found is left out of the offer.
    if (!source) return []
    const { ChallengeID, ChallengeIDLong, StartDate, EndDate } = source
    const { ChallengeTemplateID, Name, Description, RecommendedPrizes, PhotoURL, ChallengeTags, BaseUnitID, IsBrivance } = template
    const StartDateGeneral = `${day(9)} 00:00:00`
    // The proposed dates come after the spread and so replace the source's. The length is kept: a
    // source of 30 days ends 30 days after the proposed start, and one without an end gets none.
    const Challenge = {
      ...(ChallengeID ? viewOf : detailsOf)(asOrigin(source), individual(call)!),
      InviteDate: `${day(7)} 00:00:00`,
      StartDateGeneral,
      EndDateGeneral: EndDate && later(StartDateGeneral, secondsBetween(StartDate, EndDate)),
    }
    const shown = { ChallengeTemplateID, Name, Description, RecommendedPrizes, PhotoURL, ChallengeTags, BaseUnitID, IsBrivance }
    // StartDate and EndDate at this level are the source's own; the proposed ones are inside
    // Challenge.
    return [{ ...shown, ChallengeTemplateIDLong: longIDOf(template), ChallengeID, ChallengeIDLong, StartDate, EndDate, Challenge }]
  })

type Launch = ParamsOf<'Challenges\\ChallengeCreate'>

/** What the launch copies, as it is before the wizard's settings. */
function originOf({ challenge, templateIDLong, runAgain }: Launch, asSeries: boolean, call: Call): ChallengeRecord | undefined {
  if (runAgain) {
    const old = challengeByLongID(challenge.ChallengeIDLong)
    // Only a plain challenge that the caller may edit can run again, and not as a series.
    return !asSeries && old?.Type === 'challenge' && visitOf(old, call).mayEdit ? old : undefined
  }
  // The kind has to match too, so a template for a series can't be launched as a single challenge,
  // nor the reverse.
  const template = offered().find((each) => longIDOf(each) === templateIDLong && each.IsBrivance === asSeries)
  const source = template && sourceOf(template)
  return (
    source && {
      ...source,
      EmployerID: individual(call)!.EmployerID!,
      InviteeIDs: [],
      members: [],
      BasedOnTemplateID: source.ChallengeID ? template.ChallengeTemplateID : null,
      BasedOnBrivance: asSeries,
    }
  )
}

/** As a series, each period becomes a challenge of its own, to which people are invited as long before it as to the first. */
export function launch(params: Launch, asSeries: boolean, call: Call) {
  if (!mayLaunch(call)) return refuse(mayNotLaunch)
  const { challenge: sent } = params
  const member = individual(call)!
  const origin = originOf(params, asSeries, call)
  if (!origin) return refuse('What this challenge starts from is no longer available.')

  // Pairs each period of the origin with its edited plan by id. The `!` holds only after the check
  // that follows, so nothing may use `edited` before it. Plans sent without a matching period are
  // ignored.
  const parts = origin.periods.map((period) => ({
    period,
    edited: sent.ChallengePlans.find((each) => each.ChallengePlanID === period.ChallengePlanID)!,
  }))
  if (parts.some(({ edited }) => !edited)) return refuse('What this challenge starts from has changed. Please begin again.')
  const namedTeams = sent.IsTeam && sent.AllowTeamCreation === teamCreation.byAdmin ? (sent.ChallengeTeams ?? []) : []
  // `addCopy` gives each team an id of its own, so the 0 isn't stored.
  const teams = namedTeams.map(({ teamName = '' }) => ({ ChallengeTeamID: 0, Name: teamName.trim(), Tags: [] }))
  const isTrusted = isStaff(call) || may(member, 'challenge-management')
  // When a challenge runs again, `origin` is the old one itself. The spread keeps assignments to
  // the draft away from it, but it is shallow, so nested values must be replaced and not changed
  // in place.
  const draft = { ...origin, teams, CreatorID: member.EmployeeID }
  // Nobody grants rewards to themselves, and nobody pays again what they can't see.
  if (!isTrusted) Object.assign(draft, { FiresSystemEvents: false, ShowSystemEventsUX: false })
  else if (params.runAgain && !isStaff(call) && !origin.ShowSystemEventsUX) draft.FiresSystemEvents = false

  // Every check runs before `find` picks the first complaint, so the order decides only which
  // message is shown. `takeSettings` works on the draft even if an earlier check has failed, but
  // then the draft is dropped.
  const refusal = [
    ...parts.flatMap(({ period, edited }) => [
      periodComplaint(edited, period, call),
      period.IsEditable && planComplaint(editsOf(edited, period).plan, undefined, call),
      !!edited.EndDate && edited.EndDate < moment(0) && 'No part of a new challenge can end in the past.',
    ]),
    ...teams.map(({ Name }) => nameRefusal(Name)),
    takeSettings(draft, sent, call),
  ].find(Boolean)
  if (refusal) return refuse(refusal)

  // Has to follow `takeSettings`, since the limit is measured on the draft with its final
  // settings. Trusted callers need no approval whatever the size.
  draft.NeedsApproval = !isTrusted && exceedsLimit(draft, member.FeatureSet?.AnyoneCanCreateChallengesMax)
  draft.IsApproved = !draft.NeedsApproval
  const periods = parts.map(({ period, edited }) => copyOfPeriod(period, editsOf(edited, period), call))
  // Forty miles are no forty steps.
  if (pointsCalled({ periods }).UnitPlural !== pointsCalled(origin).UnitPlural) draft.ShowProgressBarChart = false
  const made = asSeries
    ? periods.map((period, index) => {
        // Moves the invitation by as much as the part starts after the first. With invitations on
        // day 7 and parts starting on days 9 and 39, the second part invites on day 37, again two
        // days ahead.
        const InviteDate = later(draft.InviteDate, secondsBetween(periods[0]!.StartDate, period.StartDate))
        // Each part is stored with its single period, from which `addCopy` takes its dates.
        return addCopy({ ...draft, Name: `${draft.Name}: Part ${index + 1}`, InviteDate }, [period])
      })
    : [addCopy(draft, periods)]
  // For a series, the answer shows the first part alone.
  return ok({ Challenge: detailsOf(made[0]!, member) })
}
