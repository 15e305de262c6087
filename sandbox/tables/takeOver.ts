import type { Call } from '../server/answers'
import { isStaff } from '../server/who'

interface Rules<Stored> {
  fields?: readonly (keyof Stored)[]
  /** From anybody else these keep their stored value. */
  staffFields?: readonly (keyof Stored)[]
  /** Why the record, as it would be afterwards, can't be saved. */
  complaint?(saved: Stored): string | undefined
}

/** Takes the named fields of a sent record over a stored one; one left out stays. With a complaint, which it gives, it takes none. */
export function takeOver<Stored extends object>(stored: Stored, sent: NoInfer<Partial<Stored>>, call: Call, rules: NoInfer<Rules<Stored>>) {
  const { fields = [], staffFields = [] } = rules
  const taken = [...fields, ...(isStaff(call) ? staffFields : [])].filter((field) => sent[field] !== undefined)
  const changes = Object.fromEntries(taken.map((field) => [field, structuredClone(sent[field])]))
  const complaint = rules.complaint?.({ ...stored, ...changes })
  if (!complaint) Object.assign(stored, changes)
  return complaint
}
