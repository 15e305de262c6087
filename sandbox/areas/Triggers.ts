/*
 * Answers reads and writes of triggers for staff. A request with a body is a write: the scope
 * holds it to stored triggers whose record the caller can reach, and `complaint` judges the values
 * sent. A request without a body is a read: its action picks a grid, which names the records whose
 * triggers are listed. Kinds and grids are looked up by name, and an unknown name means a refusal
 * on a write and an empty list on a read.
 */
import type { Trigger } from '#contract/Triggers'
import { triggerGrids, triggerKinds, triggers, triggersOf } from '../data/triggers'
import type { Answers, Call } from '../server/answers'
import { isStaff } from '../server/who'
import { answerOf, type Table } from '../tables/table'

/**
 * Object.hasOwn keeps inherited names such as "toString" from passing as a kind.
 */
const kindOf = ({ ObjectName }: Trigger) => (Object.hasOwn(triggerKinds, ObjectName) ? triggerKinds[ObjectName] : undefined)
const hangsOnRecord = (row: Trigger, call: Call) => row.ObjectID !== null && !!kindOf(row)?.has(row.ObjectID, call)

function complaint(row: Trigger, call: Call, before?: Trigger) {
  // This comes first because the next line takes the kind for granted.
  if (!hangsOnRecord(row, call)) return '"ObjectName" and "ObjectID" must name a record.'
  const lists = kindOf(row)!.values(call)
  // A stored value that its list lacks stays until somebody picks another.
  const isWrong = (field: keyof Trigger) =>
    row[field] !== '' && row[field] !== before?.[field] && !lists[field]!.includes(row[field] as string)
  const wrong = (Object.keys(lists) as (keyof Trigger)[]).find(isWrong)
  return wrong && `"${wrong}" can't be "${row[wrong]}".`
}

const table: Table<Trigger> = {
  stored: triggers,
  columns: {
    TriggerID: 'key',
    ObjectName: 'text',
    ObjectID: 'number',
    ObjectStartDateProperty: 'text',
    StartPoint: 'text',
    StartPointValue: 'text',
    StartPointModifierSeconds: 'number',
    ObjectEndDateProperty: 'text',
    EndPoint: 'text',
    EndPointValue: 'text',
    EndPointModifierSeconds: 'number',
    Timespan: 'text',
    TriggerFunction: 'text',
    TriggerTemplate: 'text',
    TriggerObjectName: 'text',
    TriggerObjectPropertyCheck: 'text',
    TriggerTitle: 'text',
    TriggerMessage: 'text',
    TriggerActivityID: 'number',
    IsCompleted: 'flag',
    IsDeleted: 'flag',
    DateAdded: 'stamp',
    DateModified: 'stamp',
  },
  mayRead: isStaff,
  mayWrite: isStaff,
  complaint,
}

export const answers: Answers = {
  'CRUD\\Triggers'(params, call) {
    // The stored row is what counts on an edit: a trigger under record 3 stays closed even if the
    // body says record 1. A row that is not among the stored ones passes the scope.
    if ('body' in params) {
      // What is sent is the complaint's business, which says more than a refusal of the scope.
      const isOpen = (row: Trigger) => !triggers.current.includes(row) || hangsOnRecord(row, call)
      return answerOf({ ...table, scope: () => isOpen })(params, call)
    }
    const action = String(params.action)
    // The rank is checked before the grid runs, so for anybody but staff no grid is called and
    // nothing is listed.
    const listed = isStaff(call) && Object.hasOwn(triggerGrids, action) ? triggersOf(...triggerGrids[action]!(params, call)) : []
    return answerOf({ ...table, scope: () => (row: Trigger) => listed.includes(row) })(params, call)
  },
}
