import type { Task } from '#contract/Dashboard'
import type { Individual } from '#contract/Menu'
import { entriesOf } from '../data/activities'
import { recordsOf } from '../data/activityRecords'
import { envelopes, isWaiting } from '../data/envelopes'
import { owesPayoutChoice } from '../data/payouts'
import { moment } from '../tools/dates'

type Way = 'AllowDocUploadActivity' | 'AllowSelfReportedActivity'

/** What a member should report once a year, by activity type, where the plan takes it in this way. */
const yearly: [typeID: number, way: Way, task: Task][] = [
  [
    8,
    'AllowDocUploadActivity',
    {
      TaskID: 12,
      Title: 'Have your annual physical',
      Description: 'Upload the <strong>proof of your visit</strong> and earn $50.',
      LinkedURL: '/add-activity/doc-upload/8',
      CallToAction: 'Upload',
    },
  ],
  [
    11,
    'AllowSelfReportedActivity',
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
  const isOffered = (typeID: number, way: Way) => entriesOf(member).some((each) => each.ActivityTypeID === typeID && each[way])
  const isInReview = (typeID: number) =>
    envelopes.current.some((each) => each.EmployeeID === member.EmployeeID && each.ActivityTypeID === typeID && isWaiting(each))
  return [
    ...(owesPayoutChoice(member) ? [payout] : []),
    ...yearly
      .filter(([typeID, way]) => isOffered(typeID, way) && !isInReview(typeID))
      .flatMap(([typeID, , task]) => {
        const last = recordsOf(member).findLast((each) => each.ActivityTypeID === typeID)?.DateAdded ?? ''
        if (last < moment(-365)) return [task]
        return last >= moment(-days) ? [{ ...task, IsDismissed: true }] : []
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
