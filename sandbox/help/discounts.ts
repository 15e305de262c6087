/*
 * Explains the directory of discounts, its providers and the places where deals hold. The exported
 * panels are single questions made by `brief`.
 */
import { brief, type Help } from './sample'

/**
 * Location sets fall back in two steps: a deal without any takes those of its provider, and a
 * provider without any shows everywhere. A deal with no sets at a provider with none therefore
 * holds everywhere.
 */
export const help: Help = {
  'discounts-internal': brief(
    'Discounts',
    'What is listed here?',
    'The providers of the directory of discounts. A row opens a provider with its deals.',
  ),
  'discount-affiliate-item-internal': brief(
    'Discount Affiliate',
    'Who sees a deal?',
    'The members of its audience who look around a place where it holds. A deal without location sets holds wherever its provider does, and one without instructions shows the default ones.',
  ),
  'discount-location-sets-internal': brief(
    'Location Sets',
    'Where does a set hold?',
    'A place, the places of a group, or a circle: wherever a search reaches it. City, state and country: where those that are given are the member’s. A provider without sets shows everywhere.',
  ),
}
