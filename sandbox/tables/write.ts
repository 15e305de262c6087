/*
 * Carries out what a grid asks of a declared table: to create, edit or delete a row. A request
 * passes through checks of its columns, the stored row and the record it belongs to before it
 * reaches `save` or `remove`. Both give back either the row or a text that says why not, which
 * becomes the refusal. `save` builds the whole row first and judges that, so a stored row is
 * untouched until all checks have passed.
 */
import dayjs from 'dayjs'
import type { RowWrite } from '#contract/Crud'
import { isBlank } from '#contract/rows'
import { ok, refuse, type Call } from '../server/answers'
import { isStaff } from '../server/who'
import { day, moment } from '../tools/dates'
import { inScope, keyOf, kindsOf, noAccess, rowsOf, viewOf, type ColumnKind, type Table } from './declaration'

/**
 * It does not ask `mayWrite` itself: answerOf has done so, and has let through no action but the
 * three.
 */
export function write<Row extends object>(of: Table<Row>, { action, body, edited }: RowWrite<Row>, call: Call) {
  const unknown = Object.keys(body).find((column) => !Object.hasOwn(of.columns, column) && column !== of.parent?.key)
  if (unknown) return refuse(`There is no column "${unknown}".`)
  const known = action === 'create' ? undefined : find(of, body, call)
  if (action !== 'create' && !known) return refuse('This record no longer exists.')
  if (of.parent) {
    // The stored row decides which record it belongs to. Otherwise a caller could name one of
    // their own in the body and so reach a row of another.
    const parentID = (known ?? body)[of.parent.key]
    if (isBlank(parentID)) return refuse('This row does not say which record it belongs to.')
    if (!of.parent.allows(parentID, call)) return refuse(noAccess)
  }
  const done = action === 'delete' ? remove(of, known!, call) : save(of, body, call, known, edited)
  if (typeof done === 'string') return refuse(done)
  of.afterWrite?.(done, call, action)
  return ok({ data: viewOf(of, call)(done) })
}

function find<Row extends object>(of: Table<Row>, body: Row, call: Call) {
  const key = keyOf(of)
  // The body is passed on as if it were a request, so that the parent key in it counts as it does
  // for a read.
  const rows = rowsOf(of, call, { ...body, offset: 0, limit: 0, rowGroups: [], groupKeys: [] })
  // Compared as texts, since a key may arrive as "4" where the row has 4.
  return rows.find((row) => String(row[key]) === String(body[key]))
}

/** The row that is gone, or why it stays. */
function remove<Row extends object>(of: Table<Row>, row: Row, call: Call): Row | string {
  const reason = of.keeps?.(row, call)
  if (reason) return reason
  if (of.stored) of.stored.remove(row)
  else if (of.remove) of.remove(row, call)
  else return noAccess
  return row
}

/** The row as it is kept, or why it isn't. */
function save<Row extends object>(of: Table<Row>, body: Row, call: Call, known?: Row, edited?: string[]): Row | string {
  // These are left out silently, as a grid that sends whole rows may well include them.
  const barred = isStaff(call) ? [] : [...(of.staffOnly ?? []), ...(of.staffWrites ?? [])]
  // In an edit a blank value empties the cell, and only undefined means "not sent". In a new row a
  // blank leaves the default in place. An edit can't move a row to another parent.
  const isSent = (column: keyof Row) => (known ? body[column] !== undefined && column !== of.parent?.key : !isBlank(body[column]))
  // A grid sends the whole row, whose other cells somebody may have changed since it was read.
  const isEdited = (column: string) => !edited || edited.includes(column)
  // Keys have no entry in `blanks`, so a key in the body is not written.
  const sent = kindsOf(of).filter(([column, kind]) => kind in blanks && !barred.includes(column) && isSent(column) && isEdited(column))
  const changes = Object.fromEntries(sent.map(([column, kind]) => [column, cast(kind, body[column])])) as Partial<Row>
  // An empty value is cast to null, false or an empty text, so undefined can only mean a wrong
  // one.
  const spoilt = sent.find(([column]) => changes[column] === undefined)
  const named = (column: keyof Row & string) => `"${of.headings?.[column] ?? column}"`
  if (spoilt) return `${named(spoilt[0])} must be ${wanted(spoilt[1])}.`

  // Later parts win: what was sent goes over what was there, and the time of the change over both.
  const row = { ...(known ?? newRow(of, body, changes, call)), ...changes, ...stamp(of, 'DateModified') }
  if (!inScope(of, call)(row)) return noAccess
  // As texts, 0 and false pass as filled in; null and mere spaces do not.
  const missing = of.required?.find((column) => !String(row[column] ?? '').trim())
  const complaint = missing ? `${named(missing)} is required.` : of.complaint?.(row, call, known)
  if (complaint) return complaint
  if (!of.stored) return of.save?.(row, call, known) ?? noAccess
  // The stored object itself is changed, not replaced, because the store finds a row to remove by
  // identity.
  return known ? Object.assign(known, row) : of.stored.add(row)
}

function newRow<Row extends object>(of: Table<Row>, body: Row, changes: Partial<Row>, call: Call) {
  const scope = of.scope?.(call)
  const parent = of.parent && body[of.parent.key]
  // The order matters: defaults replace blanks, and scope and parent replace defaults. A parent
  // key of up to 15 digits becomes a number, as "8" becomes 8; a longer one might lose digits and
  // stays a text.
  return {
    ...Object.fromEntries(kindsOf(of).flatMap(([column, kind]) => (kind in blanks ? [[column, blanks[kind]]] : []))),
    ...of.defaults?.(call, changes),
    ...(typeof scope === 'object' && scope),
    ...(of.parent && { [of.parent.key]: /^\d{1,15}$/.test(String(parent)) ? Number(parent) : parent }),
    ...stamp(of, 'DateAdded'),
  } as Row
}

const stamp = ({ columns }: { columns: object }, column: string) => column in columns && { [column]: moment(0) }

/** The kinds that a grid writes, and what each holds while it is empty. */
const blanks: Partial<Record<ColumnKind, unknown>> = { text: '', number: null, flag: false, date: null }

const wanted = (kind: ColumnKind) => (kind === 'flag' ? 'true or false' : kind === 'date' ? `a date like ${day(0)}` : `a ${kind}`)

/** The grid's editors give numbers and flags as texts. Nothing, where the value is not of its kind. */
function cast(kind: ColumnKind, value: unknown) {
  if (isBlank(value)) return blanks[kind]
  if (typeof value === 'object') return undefined
  const text = String(value).trim()
  if (kind === 'text') return String(value)
  // Without this, spaces in a number cell would become 0, as Number('') is 0.
  if (!text) return blanks[kind]
  if (kind === 'flag') return ['true', '1'].includes(text) ? true : ['false', '0'].includes(text) ? false : undefined
  if (kind === 'number') return Number.isFinite(Number(text)) ? Number(text) : undefined
  // dayjs rolls "2026-02-30" over to 2 March, so a date counts only if it is written back exactly
  // as it came.
  return ['YYYY-MM-DD', 'YYYY-MM-DD HH:mm:ss'].some((format) => dayjs(text).isValid() && dayjs(text).format(format) === text)
    ? text
    : undefined
}
