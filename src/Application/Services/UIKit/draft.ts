/** What a form is about to send. The server does what comes under one key once, however often it arrives. */
export interface Draft {
  readonly key: string
  /** The form starts anew: what it sends next is another record. Or it goes on with what began under the key that is given. */
  renew(key?: string): void
}

export function createDraft(): Draft {
  const draft = { key: crypto.randomUUID() as string, renew: (key: string = crypto.randomUUID()) => void (draft.key = key) }
  return draft
}
