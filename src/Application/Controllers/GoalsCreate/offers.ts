import { getShortFormattedAmount } from '#app/Utility/numbers'
import type { GoalTemplate } from '#contract/Goals'
import { dateOf, startOfDay } from '#framework/dates'
import { root } from '#framework/root'

/** How the member's plan writes an amount; without a plan there are no rewards to name. */
export const shortFormat = () => root.RootData?.Individual?.FeatureSet?.Plan?.ShortFormat

/** "$5", "$5 - $20", or nothing where no level has a reward. */
export function rewardRange({ AccomplishValueMin, AccomplishValueMax }: GoalTemplate, format: string | undefined) {
  const [least, most] = [Number(AccomplishValueMin) || 0, Number(AccomplishValueMax) || 0]
  if (!format || !(least || most)) return undefined
  return (least === most ? [least] : [least, most]).map((amount) => getShortFormattedAmount(amount, format)).join(' - ')
}

export const inSlides = <T>(items: T[], size: number) =>
  Array.from({ length: Math.ceil(items.length / size) }, (_, index) => items.slice(index * size, (index + 1) * size))

/** The middle one, or the lower of the two in the middle. */
export const defaultLevel = <T>(levels: T[]): T | undefined => levels[Math.floor((levels.length - 1) / 2)]

/** Why a goal can't be started as it was entered. */
export function entryFault(selectedGoal: string | undefined, start: Date | null | undefined) {
  if (!selectedGoal) return 'Please select a goal level.'
  if (!start || !dateOf(start).isValid()) return 'Please set a start date.'
  if (startOfDay().isAfter(start)) return 'Start date cannot be before current date.'
}
