import type { FeatureSet, Individual } from '#contract/Menu'
import { refuse, type Answers, type Call } from '../server/answers'
import { individual, isStaff } from '../server/who'

/** The switch by which a user group has a product. */
export type Product = Extract<keyof FeatureSet, `Allow${string}` | `Has${string}`>

export const notOffered = 'This is not part of your program.'

export const has = (member: Individual | undefined, product: Product) => !!member?.FeatureSet?.[product]

/** Staff may still look after what a member has left in a product that is off. */
export const mayUse = (call: Call, product: Product) => has(individual(call), product) || isStaff(call)

/** These answers, refused to the members of a group that has the product switched off. */
export function whileOffered(product: Product, answers: Answers): Answers {
  const guarded = Object.entries(answers as Record<string, (params: unknown, call: Call) => unknown>).map(([name, answer]) => [
    name,
    (params: unknown, call: Call) => (mayUse(call, product) ? answer(params, call) : refuse(notOffered)),
  ])
  return Object.fromEntries(guarded) as Answers
}
