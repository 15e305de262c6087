import type { Task } from '#contract/Dashboard'
import type { Individual } from '#contract/Menu'
import { recordsOf } from '../data/activityRecords'
import { envelopes, isWaiting } from '../data/envelopes'
import { personByID } from '../data/people'
import { dayOf } from '../data/person'
import { planOf } from '../data/plans'
import { owesPayoutChoice } from '../payouts/accounts'
import { inPlanUnit } from '../plans/amounts'
import { promiseOf } from '../plans/promises'
import { planYearAround } from '../plans/rules'
import { moment } from '../tools/dates'

/** What a member should do once in each plan year, by activity type. */
const yearly: [typeID: number, task: Task][] = [
  [
    8,
    {
      TaskID: 12,
      Title: 'Have your annual physical',
      Description: 'Upload the <strong>proof of your visit</strong>.',
      LinkedURL: '/add-activity/doc-upload/8',
      CallToAction: 'Upload',
    },
  ],
  [
    11,
    {
      TaskID: 13,
      Title: 'Make your tobacco-free pledge',
      Description: 'Two questions and a signature.',
      LinkedURL: '/add-activity/self-report/11',
      CallToAction: 'Start',
    },
  ],
]

const ofAreas = new Map<string, (member: Individual) => Task[]>()

/** What an area's own records ask of a member. */
export const addTodos = (area: string, todos: (member: Individual) => Task[]) => void ofAreas.set(area, todos)

/** What waits for the member; what was done in the last `days` is still among it, marked as dismissed. */
export function todosOf(member: Individual, days: number): Task[] {
  const { Start } = planYearAround(dayOf(personByID(member.EmployeeID)!), planOf(member))
  const isInReview = (typeID: number) =>
    envelopes.current.some((each) => each.EmployeeID === member.EmployeeID && each.ActivityTypeID === typeID && isWaiting(each))
  return [
    ...(owesPayoutChoice(member) ? [payout] : []),
    ...yearly
      .filter(([typeID]) => !isInReview(typeID))
      .flatMap(([typeID, asked]) => {
        const earned = promiseOf(member, asked.LinkedURL)
        if (earned === undefined) return []
        // A proof can still be last year's, and may earn another sum then.
        const when = asked.LinkedURL?.includes('doc-upload') ? ' in this plan year' : ''
        const promise = ` It earns you ${inPlanUnit(earned, planOf(member))}${when}.`
        const task = earned ? { ...asked, Description: asked.Description + promise } : asked
        const done = recordsOf(member).findLast((each) => each.ActivityTypeID === typeID && each.ActivityDate >= Start)
        if (!done) return [task]
        return done.DateAdded >= moment(-days) ? [{ ...task, IsDismissed: true }] : []
      }),
    ...[...ofAreas.values()].flatMap((todos) => todos(member)),
  ]
}

const payout: Task = {
  TaskID: 11,
  Title: 'Choose how you get your rewards',
  Description: 'Bank account, gift card or a good cause: your next payout waits for your choice.',
  LinkedURL: '/reward-settings',
  CallToAction: 'Choose',
}
