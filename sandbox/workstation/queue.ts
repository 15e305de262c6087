import type { Permission } from '#contract/access'
import type { ParamsOf } from '#contract/endpoints'
import { endpointFor, type Case, type EndpointFor, type RecordKey, type RecordName, type RecordOf } from '#contract/Workstation'
import { personByID } from '../data/people'
import { ok, refuse, type Answers, type Call } from '../server/answers'
import { isStaff, may, realIndividual } from '../server/who'
import { noAccess } from '../tables/declaration'
import { moment } from '../tools/dates'
import { escapeHtml } from '../tools/escapeHtml'
import { gone } from './editor'

type Waiting = Pick<Case, 'DateAdded' | 'AssignedToEmployeeID'> & { id: number }

/** What waits in each list, by its state: for the menu's numbers and for auto-progress. */
export const waitingIn: Record<string, () => Waiting[]> = {}

/** Each step changes the case and gives nothing, or changes nothing and says why. */
type Step<Stored, Params> = (stored: Stored, params: Params, call: Call) => string | void

export interface QueueRules<Name extends string, Stored> {
  /** The state of its list. */
  list: string
  /** Of those who decide. */
  permission: Permission
  stored: { key: string; readonly current: Stored[]; find(id: unknown): Stored | undefined }
  view(stored: Stored, call: Call): RecordOf<Name>
  /** Why staff only read this one. It doesn't count as waiting then. */
  notOurs?(stored: Stored): string | undefined
  /** Though open again, it holds nothing to decide, and doesn't count as waiting either. */
  isSettled?(stored: Stored): boolean
  /** If `IsWorked` doesn't tell. */
  isDecided?(stored: Stored): boolean
  // The queue itself keeps `IsWorked`, who has decided, when and in what time.
  accept: Step<Stored, ParamsOf<EndpointFor<'Accept', Name>>>
  reject: Step<Stored, ParamsOf<EndpointFor<'Reject', Name>>>
  unwork?: Step<Stored, RecordKey>
}

export const nameOf = (EmployeeID?: number | null) => personByID(EmployeeID ?? undefined)?.FullName ?? ''

/** The answers to `Workstation\Get…`, `Accept…`, `Reject…`, `Unwork…` and `Assign…` of a kind of case. */
export function queue<Name extends RecordName<'Unwork'>, Stored extends Case>(name: Name, rules: QueueRules<Name, Stored>) {
  const { stored, permission, isDecided = (each) => !!each.IsWorked } = rules

  waitingIn[rules.list] = () =>
    stored.current
      .filter((each) => !each.IsDeleted && !isDecided(each) && !rules.notOurs?.(each) && !rules.isSettled?.(each))
      .map((each) => ({ ...each, id: Number(each[stored.key as keyof Stored]) }))

  function get({ id }: RecordKey, call: Call) {
    if (!isStaff(call)) return refuse(noAccess)
    const found = stored.find(id)
    return found ? ok(rules.view(found, call)) : refuse(gone)
  }

  function obstacle(found: Stored, needs: 'open' | 'decided') {
    if (found.IsDeleted) return 'The member has withdrawn this case.'
    if (needs === 'decided') return isDecided(found) ? undefined : 'This case is open already.'
    return isDecided(found) ? `${escapeHtml(nameOf(found.WorkedByEmployeeID)) || 'Somebody'} has already decided this case.` : undefined
  }

  const change =
    <Params>(needs: 'open' | 'decided', step: Step<Stored, Params>) =>
    (params: Params & RecordKey, call: Call) => {
      if (!isStaff(call) || !may(realIndividual(call), permission)) return refuse(noAccess)
      const found = stored.find(params.id)
      if (!found) return refuse(gone)
      const complaint = rules.notOurs?.(found) || obstacle(found, needs) || step(found, params, call)
      if (complaint) return refuse(complaint)
      found.DateModified = moment(0)
      return ok(rules.view(found, call))
    }

  const decision = <Params>(step: Step<Stored, Params>) =>
    change<Params & { TimeTaken: number }>('open', (found, params, call) => {
      const complaint = step(found, params, call)
      const WorkedByEmployeeID = realIndividual(call)!.EmployeeID
      if (!complaint) Object.assign(found, { IsWorked: true, WorkedByEmployeeID, TimeTaken: Number(params.TimeTaken) || 0 })
      return complaint
    })

  const unwork = change<RecordKey>('decided', (found, params, call) => {
    const complaint = rules.unwork?.(found, params, call)
    if (!complaint) Object.assign(found, { IsWorked: false, WorkedByEmployeeID: null, TimeTaken: null })
    return complaint
  })

  const assign = change<{ EmployeeID: number }>('open', (found, { EmployeeID }) => {
    if (!may(personByID(EmployeeID), permission)) return 'This person does not review such cases.'
    found.AssignedToEmployeeID = EmployeeID
  })

  const byVerb = { Get: get, Accept: decision(rules.accept), Reject: decision(rules.reject), Unwork: unwork, Assign: assign }
  return Object.fromEntries(Object.entries(byVerb).map(([verb, answer]) => [endpointFor(verb, name), answer])) as Answers
}
