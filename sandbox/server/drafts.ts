import { createHash } from 'node:crypto'
import type { EndpointName, ParamsOf, PayloadOf } from '#contract/endpoints'
import type { UnifyRequest } from '#contract/envelope'
import type { Answered, Call } from './answers'
import { remembered } from './state'

type Reply = Answered<unknown>
type Edit = (params: unknown, first: unknown) => object | undefined

/** What a key has done, and for which entries. */
interface Done {
  entries: string
  reply: Reply
}

/** By person, endpoint and key. A promise, so that a call waits for its twin that is still being answered. */
const drafts = remembered(() => new Map<string, Promise<Done | undefined>>())
const edits = new Map<string, Edit>()

const wentThrough = 'What you sent before did go through, so this was not sent. Please look at it before you send more.'

/**
 * For a write that can also edit: `asEdit` gives the parameters that aim changed entries at the record of the first reply. It
 * gives nothing where they may be another record's.
 */
export function editsOnRepeat<Name extends EndpointName>(
  endpoint: Name,
  asEdit: (params: ParamsOf<Name>, first: PayloadOf<Name>) => Partial<ParamsOf<Name>> | undefined,
) {
  edits.set(endpoint, asEdit as Edit)
}

/** For the save of a record: changed entries without an `id` may be the next record's, typed over the last, and are refused. */
export const editsByID = <Name extends EndpointName>(endpoint: Name, id: (params: ParamsOf<Name>) => unknown) =>
  editsOnRepeat(endpoint, (params) => (id(params) ? {} : undefined))

/** Whatever comes with a `draftKey` is done once. The same call again gets the first reply; a refused one uses up no key. */
export async function answerOnce(members: UnifyRequest, call: Call, handler: (params: unknown, call: Call) => Reply | Promise<Reply>) {
  const { svc, draftKey } = members
  if (!draftKey) return handler(members, call)
  // A sign-up and a new password change who is signed in, but not the handle.
  const owner = svc.startsWith('Auth\\') ? call.session.handle : call.session.employeeID
  const name = JSON.stringify([owner, call.cookies.ai, svc, draftKey])
  const entries = entriesOf(members, call)
  const earlier = drafts.current.get(name)

  const answered = Promise.resolve(earlier).then((done): Reply | Promise<Reply> => {
    if (!done) return handler(members, call)
    if (done.entries === entries) return done.reply
    const edit = edits.get(svc)?.(members, done.reply.payload)
    if (!edit) return { success: false, message: wentThrough, AlreadyDone: true, payload: edits.has(svc) ? done.reply.payload : undefined }
    return handler({ ...members, ...edit }, call)
  })
  const remember = (reply: Reply) => (reply.success ? { entries, reply: structuredClone(reply) } : earlier)
  drafts.current.set(
    name,
    answered.then(remember, () => earlier),
  )
  return answered
}

const envelope = ['ts', 'tz', 'signature', 'cv', 'cos', 'cacheoffset', 'cookies', 'sign']

function entriesOf(members: UnifyRequest, { files }: Call) {
  const hash = createHash('sha256').update(JSON.stringify(Object.entries(members).filter(([name]) => !envelope.includes(name))))
  for (const { data } of Object.values(files)) hash.update(data)
  return hash.digest('hex')
}
