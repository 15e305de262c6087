import type { RowsRequest } from '#contract/Crud'
import type { Trigger, TriggerValues } from '#contract/Triggers'
import type { Call } from '../server/answers'
import { remembered } from '../server/state'
import { records } from '../tables/records'
import { moment } from '../tools/dates'

/** The record that a trigger hangs on. */
export type TriggerOwner = Pick<Trigger, 'ObjectName' | 'ObjectID'>

/** By a grid's `action`: the records whose triggers it reads. */
export const triggerGrids: Record<string, (params: RowsRequest, call: Call) => TriggerOwner[]> = {}

/** By `ObjectName`: whether this call may hang a trigger on that record, and the values that such a trigger may have. */
export const triggerKinds: Record<string, { has(ObjectID: number, call: Call): boolean; values(call: Call): TriggerValues }> = {}

/** A trigger that is blank but for what is given. */
export const newTrigger = (given: TriggerOwner & Partial<Trigger>): Trigger => ({
  TriggerID: null,
  ObjectStartDateProperty: '',
  StartPoint: '',
  StartPointValue: '',
  StartPointModifierSeconds: null,
  ObjectEndDateProperty: '',
  EndPoint: '',
  EndPointValue: '',
  EndPointModifierSeconds: null,
  Timespan: '',
  TriggerFunction: '',
  TriggerTemplate: '',
  TriggerObjectName: '',
  TriggerObjectPropertyCheck: '',
  TriggerTitle: '',
  TriggerMessage: '',
  TriggerActivityID: null,
  IsCompleted: false,
  IsDeleted: false,
  DateAdded: moment(0),
  DateModified: moment(0),
  ...given,
})

export const triggers = records('TriggerID', (): Trigger[] => [])

/** The triggers of these records, also those marked as deleted. */
export const triggersOf = (...owners: TriggerOwner[]) =>
  triggers.current.filter((row) => owners.some(({ ObjectName, ObjectID }) => row.ObjectName === ObjectName && row.ObjectID === ObjectID))

/** An area's sample triggers: made now, and again at each reset. A file that runs anew finds them there. */
export function addSampleTriggers(make: () => (TriggerOwner & Partial<Trigger>)[]) {
  remembered(() =>
    make()
      .filter((sample) => !triggersOf(sample).length)
      .map((sample) => triggers.add(newTrigger(sample))),
  )
}
