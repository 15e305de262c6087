import { readToSave } from '#app/Services/MobileUnifyAPI/saving'
import { maskedCall, unanswered, type CallOptions } from '#app/Services/UIKit/maskedCall'
import type { RowsPage } from '#contract/Crud'
import type { EndpointName, ParamsOf, PayloadOf, RowOf, TableName } from '#contract/endpoints'
import type { UnifyResponse } from '#contract/envelope'
import { service } from '#framework/modules'

/** Said where the server gives no reason. */
export const notSaved = 'Save failed. Please try again later.'

/** Thrown in a form's `save`, it ends the save, and its message is what the form says. */
export class NotSaved extends Error {
  constructor(
    message: string,
    /** The server may have stored something all the same. */
    readonly isUnsure = false,
    /** The server's list of what is wrong. */
    readonly ErrorMessages: string[] = [],
    /** What the server has made of an earlier try whose reply was lost. */
    readonly made?: unknown,
  ) {
    super(message)
  }
}

/** For steps outside a form: tells why one has ended the save, and then gives nothing. */
export async function orTold<Value>(steps: Promise<Value>): Promise<Value | undefined> {
  try {
    return await steps
  } catch (error) {
    if (!(error instanceof NotSaved)) throw error
    service('UI').ShowAlert(error.message)
  }
}

export interface StepOptions extends Pick<CallOptions, 'changes' | 'draft' | 'message'> {
  /** Said of a refusal, in place of the server's message. */
  refused?: string
  /** For a later step: says what the steps before it have saved, ahead of why this one failed. */
  savedSoFar?: string
  /** Gets the server's words about a success. */
  onSuccess?: (message: string) => void
}

/** Why something isn't saved: in the words of a screen that has its own, unless the session has ended. */
export const reasonOf = (reply: UnifyResponse | undefined, own?: string) =>
  (reply?.IsAuthenticated !== false && own) || reply?.message || notSaved

/** What a save must know before it writes. Without it nothing is sent, and the form says so. */
export async function readStep<Name extends EndpointName>(endpoint: Name, params: ParamsOf<Name>, refused?: string) {
  const reply = await readToSave(() => maskedCall(endpoint, params, { quiet: true, onFailure: false }))
  if (reply?.success && reply.payload) return reply.payload as PayloadOf<Name> & object
  throw new NotSaved(reasonOf(reply, refused))
}

/** A row as it is stored now, where no endpoint gives the single record. */
export async function readRow<Name extends TableName>(table: Name, key: keyof RowOf<Name> & string, value: unknown): Promise<RowOf<Name>> {
  const forcedFilters = [{ property: key, value, type: 'equals' }]
  const { data } = (await readStep(table, {
    offset: 0,
    limit: 1,
    rowGroups: [],
    groupKeys: [],
    filter: { forcedFilters },
  } as never)) as RowsPage<RowOf<Name>>
  if (data[0]) return data[0]
  throw new NotSaved('This record no longer exists.')
}

/** One write of a form's `save`. Gives the payload; without a success nothing after it runs, and the form says why. */
export async function saveStep<Name extends EndpointName>(endpoint: Name, params: ParamsOf<Name>, options: StepOptions = {}) {
  const { refused, savedSoFar, onSuccess, ...callOptions } = options
  const reply = await maskedCall(endpoint, params, { ...callOptions, quiet: true, onFailure: false })
  if (reply?.success) {
    onSuccess?.(reply.message ?? '')
    return reply.payload as PayloadOf<Name>
  }
  const why = reply ? reasonOf(reply, refused) : unanswered()
  const isUnsure = !reply || !!reply.AlreadyDone || !!savedSoFar
  throw new NotSaved(savedSoFar ? `${savedSoFar} ${why}` : why, isUnsure, reply?.ErrorMessages, reply?.AlreadyDone && reply.payload)
}
