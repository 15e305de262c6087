import type { AudienceKind, CyberFilter } from '#contract/Audiences'
import type { Individual } from '#contract/Menu'
import type { Call } from '../server/answers'
import { remembered } from '../server/state'
import { personByEmail, personByID } from './people'
import { audienceGroupsOf } from './person'

type ObjectID = string | number

/** Customers have groups of the same name, and staff limit what all of them see. */
export const groupKey = (EmployerID: number | undefined, group: string) => `group ${EmployerID} ${group}`
export function groupOfKey(key: string) {
  const [, EmployerID, group] = /^group (\d+) (.*)$/s.exec(key) ?? []
  return group === undefined ? undefined : { EmployerID: Number(EmployerID), group }
}
export const memberKey = (EmployeeID: number) => `member ${EmployeeID}`

/** The groups and members to whom an object is limited. */
const stored = remembered(
  () =>
    new Map([['Resource standing-desks', new Set([groupKey(1, 'Offices'), memberKey(personByEmail('inactive@example.com')!.EmployeeID)])]]),
)

export const audienceOf = (kind: AudienceKind, id: ObjectID): ReadonlySet<string> => stored.current.get(`${kind} ${id}`) ?? new Set()

/** Adds and removes the rows named; the grid never saw the others. */
export function saveAudience(kind: AudienceKind, id: ObjectID, rows: CyberFilter[] = []) {
  const audience = new Set(audienceOf(kind, id))
  for (const { AudienceID, deleteThis } of rows) audience[deleteThis ? 'delete' : 'add'](AudienceID)
  stored.current.set(`${kind} ${id}`, audience)
}

export const copyAudience = (kind: AudienceKind, from: ObjectID, to: ObjectID) =>
  void stored.current.set(`${kind} ${to}`, new Set(audienceOf(kind, from)))

/** What is limited to nobody is for everybody. */
export function isFor(member: Individual, kind: AudienceKind, id: ObjectID) {
  const audience = audienceOf(kind, id)
  const person = personByID(member.EmployeeID)!
  const keys = [memberKey(person.EmployeeID), ...audienceGroupsOf(person).map((group) => groupKey(person.EmployerID, group))]
  return !audience.size || keys.some((key) => audience.has(key))
}

/** An area says here to which organisations an object of its kind shows. The other kinds are the staff's, for everybody. */
export const owners: Partial<Record<AudienceKind, (id: ObjectID, call: Call) => number | number[] | undefined>> = {}
