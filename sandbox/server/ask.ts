import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'
import { answers } from '../areas/index'
import { personByEmail } from '../data/people'
import type { Answered, Call } from './answers'
import { refusalAtGate } from './gate'

const personOf = (who: string) => personByEmail(who.includes('@') ? who : `${who}@example.com`)!

/** For unit tests: a call of somebody signed in, named by an address or by what stands before "@example.com". */
export const callOf = (who: string, actingAs?: string): Call =>
  ({
    session: { handle: '', notes: {}, employeeID: personOf(who).EmployeeID },
    cookies: { ai: actingAs && personOf(actingAs).EncryptedEmployeeID },
    host: 'localhost',
    onPhone: false,
    files: {},
  }) as Call

/** The answer to such a call, as it would arrive: a copy that shares nothing with the stored records. */
export async function ask<Name extends EndpointName>(who: string | Call, endpoint: Name, params: ParamsOf<Name>) {
  const answer = answers[endpoint] as (params: unknown, call: Call) => unknown
  const call = typeof who === 'string' ? callOf(who) : who
  const refusal = refusalAtGate(endpoint, params, call)
  return JSON.parse(JSON.stringify(refusal ?? (await answer(params, call)))) as Answered<PayloadOf<Name>>
}
