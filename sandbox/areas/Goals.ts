/*
 * Serves a member's goals: lists them by phase, offers the templates with their levels, and starts
 * a new goal. Levels and started goals lie side by side in `challenges.current` and share a
 * template number; a level has `GoalTemplateChallenge` set, while a started goal has it cleared. A
 * request to join passes a chain of checks before `start` copies the level, moves its dates and
 * enrols the member. The other requests read that same list, so a started goal shows up in them
 * without further bookkeeping.
 */
import dayjs from 'dayjs'
import type { GoalLevel, GoalTemplate } from '#contract/Goals'
import type { Individual } from '#contract/Menu'
import { whileOffered } from '../accounts/products'
import { ok, refuse, type Call } from '../server/answers'
import { addCopy } from '../challenges/copies'
import { copyOfPeriod, later, secondsBetween } from '../challenges/periods'
import { givePrizes } from '../challenges/prizes'
import { activitiesOf, hasReachedTargets } from '../challenges/scores'
import { hasEnded, membershipOf, phasesOf, viewOf } from '../challenges/view'
import { challengeByLongID, challenges, nextID, type ChallengeRecord } from '../data/challenges'
import { goalOf, goalTemplates, type GoalTemplateRecord } from '../data/goalTemplates'
import { day, moment } from '../tools/dates'
import { groupBy } from '../tools/groupBy'
import { opaqueID } from '../tools/ids'
import { individual } from '../server/who'

const gone = 'This goal is no longer offered.'
/**
 * The long ID is worked out from the number again on each use, so a template is found by comparing
 * long IDs, not by turning one back into a number.
 */
const longIDOf = ({ GoalTemplateID }: GoalTemplateRecord) => opaqueID('goal template', GoalTemplateID)
/**
 * The second condition keeps out the goals members have started from these levels.
 */
const levelsOf = (GoalTemplateID: number) =>
  challenges.current.filter((each) => each.GoalTemplateID === GoalTemplateID && each.GoalTemplateChallenge)
/** The member's goal of a template for as long as its weeks run: whoever accomplishes it sooner isn't paid for it again in them. */
const runningGoal = (GoalTemplateID: number | undefined, member: Individual) =>
  challenges.current.find((each) => each.GoalTemplateID === GoalTemplateID && membershipOf(each, member) && !hasEnded(each))
const isAccomplished = (goal: ChallengeRecord, { EmployeeID }: Individual) => hasReachedTargets(goal, EmployeeID)

export const answers = whileOffered('AllowGoals', {
  'Goals\\GoalList': (_, call) => {
    const { active, upcoming, completed } = phasesOf('goal', individual(call)!)
    return ok({ Goals: active, GoalsUpcoming: upcoming, GoalsCompleted: completed, ServerDate: moment(0) })
  },

  'Goals\\GoalTemplates': (_, call) => {
    const categories = [...groupBy(goalTemplates, (each) => each.Category)]
    return ok({
      Templates: Object.fromEntries(
        categories.map(([name, templates]) => [name, templates.map((each) => offerOf(each, individual(call)!))]),
      ),
    })
  },

  'Goals\\GoalsForTemplate': ({ goalTemplateIDLong }, call) => {
    const member = individual(call)!
    // An unknown or missing ID matches no template and is refused below.
    const template = goalTemplates.find((each) => longIDOf(each) === goalTemplateIDLong)
    if (!template) return refuse(gone)
    return ok({
      Template: offerOf(template, member),
      Goals: levelsOf(template.GoalTemplateID).map((each) => viewOf(each, member) as GoalLevel),
    })
  },

  'Goals\\CreateGoalAndJoin': ({ refChallengeIDLong, startDate }, call) => {
    const member = individual(call)!
    const level = challengeByLongID(refChallengeIDLong)
    const { active, upcoming } = phasesOf('goal', member)
    // An ordinary challenge or an already started goal also has a long ID, so finding a record
    // isn't enough: it must be a level.
    if (!level?.GoalTemplateChallenge) return refuse(gone)
    // The round trip refuses dates that don't exist: dayjs reads 2024-02-31 as 2 March, which
    // formats to a different text. It also ensures the YYYY-MM-DD form that the text comparison
    // below needs to order dates correctly.
    if (dayjs(startDate).format('YYYY-MM-DD') !== startDate) return refuse('Please set a start date.')
    // Further west it may still be yesterday.
    if (startDate < day(-1)) return refuse('Start date cannot be before current date.')
    const running = runningGoal(level.GoalTemplateID, member)
    // An accomplished goal stays running until its weeks end, so this case must come before the
    // general one, or the member would be told that it is still in progress.
    if (running && isAccomplished(running, member))
      return refuse('You have accomplished this goal already. You can set it again once its weeks are over.')
    if (running) return refuse('You already have this goal in progress.')
    // Upcoming goals use up the allowance too: with a limit of 3, two active and one upcoming
    // leave no room. A missing limit means no limit, but a limit of 0 refuses every goal.
    if (active.length + upcoming.length >= (member.FeatureSet?.MaxAllowedActiveGoals ?? Infinity))
      return refuse('You have as many goals as your program allows.')
    return ok({ Goal: viewOf(start(level, member, startDate, call), member) })
  },
})

function offerOf(template: GoalTemplateRecord, member: Individual): GoalTemplate {
  const { GoalTemplateID, Name, Description, PhotoURL } = template
  // A level without a reward counts as 0. The least and greatest need at least one level, since
  // `Math.min()` of nothing is Infinity.
  const rewards = levelsOf(GoalTemplateID).map((each) => each.AccomplishValue ?? 0)
  // The same running goal decides both whether the template is in progress and, once accomplished,
  // from when it can be set again.
  const running = runningGoal(GoalTemplateID, member)
  return {
    GoalTemplateIDLong: longIDOf(template),
    Name,
    Description,
    PhotoURL,
    AccomplishValueMin: Math.min(...rewards),
    AccomplishValueMax: Math.max(...rewards),
    CurrentlyInProgress: !!running,
    ...(running && isAccomplished(running, member) && { AgainFrom: running.EndDate }),
  }
}

/** What has counted so far for the goals of a template that the member has accomplished. */
const spentOn = (GoalTemplateID: number | undefined, member: Individual) =>
  challenges.current
    .filter((each) => each.GoalTemplateID === GoalTemplateID && membershipOf(each, member) && hasReachedTargets(each, member.EmployeeID))
    .flatMap((each) => activitiesOf(each, member.EmployeeID).map(({ EmployeeActivityID }) => EmployeeActivityID))

/**
 * Turns a level into the member's own goal. The level itself stays unchanged, so others can start
 * from it.
 */
function start(level: ChallengeRecord, member: Individual, first: string, call: Call) {
  const { EmployeeID, EmployerID } = member
  // Everything moves by one distance, which keeps the lengths and gaps of the periods. A level
  // starting on 2024-01-01 at midnight and a first day of 2024-03-04 give 63 days, so a period
  // from 8 January begins on 11 March. A period without an end stays open.
  const seconds = secondsBetween(level.StartDate, `${first} 00:00:00`)
  const periods = level.periods.map((period) =>
    copyOfPeriod(
      period,
      { StartDate: later(period.StartDate, seconds), EndDate: period.EndDate ? later(period.EndDate, seconds) : null },
      call,
    ),
  )
  // These values are spread over the level's and win. The fresh `members` array keeps enrolments
  // out of the level's own list, and the cleared `GoalTemplateChallenge` stops the copy from being
  // offered as a level. The spent activities are gathered before the new goal exists, so they come
  // from earlier goals.
  const own = {
    ...goalOf(EmployeeID),
    members: [],
    InviteOnly: true,
    InviteDate: `${day(0)} 00:00:00`,
    EmployerID: EmployerID!,
    HeaderHTML: level.GoalTemplateChallenge!.DescriptionHTML,
    GoalTemplateChallenge: undefined,
    spentActivityIDs: spentOn(level.GoalTemplateID, member),
  }
  const goal = addCopy({ ...level, ...own }, periods)
  // The member must be enrolled before the prizes are given, or the new goal wouldn't yet count as
  // theirs.
  goal.members.push({ ChallengeTeamMemberID: nextID('member'), EmployeeID })
  // The first day counts whole.
  givePrizes(member)
  return goal
}
