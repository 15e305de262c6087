import { randomInt, randomUUID } from 'node:crypto'
import type { LiveStatus } from '#contract/Payments'
import { remembered } from '../server/state'

/** A bank account or a card. Not even the sandbox's Stripe keeps more of its number. */
export interface Source {
  token: string
  kind: 'bank' | 'card'
  holder: string
  lastFour: string
  /** A token serves once. */
  isUsed?: boolean
  status?: LiveStatus
  /** Paid in once a bank account is connected. */
  deposits?: string[]
  issue?: { message: string; isDismissable?: boolean }
}

/** By token. */
export const sources = remembered(() => new Map<string, Source>())

/** Bank accounts whose numbers end like this can't be charged. */
const troubled: Record<string, LiveStatus> = { '0001': 'errored', '0002': 'error', '0003': 'testmode' }

export function tokenFor(kind: Source['kind'], holder: string, lastFour: string) {
  const source: Source = { token: `${kind === 'bank' ? 'btok' : 'tok'}_${randomUUID().replaceAll('-', '')}`, kind, holder, lastFour }
  sources.current.set(source.token, source)
  return source
}

export function connect(source: Source) {
  source.isUsed = true
  if (source.kind === 'card') return source
  source.status = troubled[source.lastFour] ?? 'new'
  if (source.status === 'new') source.deposits = [randomInt(1, 50), randomInt(50, 100)].map((cents) => (cents / 100).toFixed(2))
  else source.issue = { message: 'Your bank account could not be charged.' }
  return source
}

/** Whether these are the two deposits, in any order. */
export function verify(bank: Source, amounts: string[]) {
  const areRight = amounts.toSorted().join() === bank.deposits!.toSorted().join()
  bank.status = areRight ? 'verified' : 'verification_failed'
  return areRight
}

export const sampleSource = (kind: Source['kind'], holder: string, lastFour: string, more?: Partial<Source>) =>
  Object.assign(connect(tokenFor(kind, holder, lastFour)), more)
