import type { Permission } from '#contract/access'
import { validateEmail } from '#contract/emails'
import { refuse, type Answers, type Call } from '../server/answers'
import { isAdmin, isStaff, may, realIndividual } from '../server/who'
import { noAccess } from '../tables/table'

export const staffMay = (call: Call, permission: Permission) => isStaff(call) && may(realIndividual(call), permission)

/** These answers, refused to all but those who pass. */
const onlyIf = (passes: (call: Call) => boolean) => (answers: Answers) =>
  Object.fromEntries(
    Object.entries(answers as Record<string, (params: never, call: Call) => unknown>).map(([name, answer]) => [
      name,
      (params: never, call: Call) => (passes(call) ? answer(params, call) : refuse(noAccess)),
    ]),
  ) as Answers

export const forAdmins = onlyIf(isAdmin)
export const forStaff = onlyIf(isStaff)

/** The time before its end can still be billed. */
export const endedBefore = 'This organization has been deactivated by that day, so it can no longer be billed.'

export const areRecipients = (to?: string | null, cc?: string | null) => validateEmail(to ?? '') && (!cc || validateEmail(cc))

/** What a save has of these fields that is longer than they hold. */
export function lengthComplaint<Saved>(saved: Saved, lengths: Partial<Record<keyof Saved, number>>) {
  const field = (Object.keys(lengths) as (keyof Saved & string)[]).find((name) => String(saved[name] ?? '').length > lengths[name]!)
  return field && `"${field}" is too long.`
}
