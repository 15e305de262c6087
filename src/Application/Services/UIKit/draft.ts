/** What a form is about to send. The server does what comes under one key once, however often it arrives. */
export interface Draft {
  readonly key: string
  /** The form starts anew: what it sends next is another record. */
  renew(): void
}

export function createDraft(): Draft {
  const draft = { key: crypto.randomUUID(), renew: () => void (draft.key = crypto.randomUUID()) }
  return draft
}
