import type { RowsRequest, RowWrite } from '#contract/Crud'
import type { RowOf, TableName } from '#contract/endpoints'
import { refuse, type Answers, type Call } from '../server/answers'
import { editsOnRepeat } from '../server/drafts'
import { actingEmployerID } from '../server/who'
import { keyOf, noAccess, type Table } from './declaration'
import { read } from './read'
import { write } from './write'

export { noAccess, type Table }

/** The answer to a table's endpoint: its rows for a grid, and what a grid writes. */
export function table<Name extends TableName>(name: Name, of: Table<RowOf<Name>>) {
  editsOnRepeat(name, (params, first) => {
    const [{ body }, { data }] = [params as RowWrite<RowOf<Name>>, first as { data: RowOf<Name> }]
    return { action: 'edit', body: { ...body, [keyOf(of)]: data[keyOf(of)] } } as never
  })
  return { [name]: answerOf(of) } as Answers
}

/** For an endpoint that serves several tables, and chooses one by what it is sent. */
export const answerOf =
  <Row extends object>(of: Table<Row>) =>
  (params: RowsRequest | RowWrite<Row>, call: Call) => {
    if (!isWrite<Row>(params)) return of.mayRead(call, params) ? read(of, params, call) : refuse(noAccess)
    const isKnown = ['create', 'edit', 'delete'].includes(params.action)
    return isKnown && of.mayWrite?.(call, params.action) ? write(of, params, call) : refuse(noAccess)
  }

const isWrite = <Row>(params: RowsRequest | RowWrite<Row>): params is RowWrite<Row> => 'body' in params

/** The scope of a table in which each organisation has rows of its own. */
export const ownOrganization = (call: Call) => ({ EmployerID: actingEmployerID(call) })
