/*
 * Writes the days a requirement runs, as in "Jan 1, 2025 - Dec 31, 2025", where the end is stored
 * as midnight of January 1, 2026.
 */
import type { RequirementRow } from '#contract/DetailReports'
import { dateOf, formatDate, serverDay } from '#framework/dates'

const pattern = 'MMM D, YYYY'

/** `EndDate` is the first moment that no longer counts. */
export const lastDayOf = ({ EndDate }: RequirementRow) => (EndDate ? serverDay(dateOf(EndDate).subtract(1, 'second')) : null)

/**
 * Without an `EndDate` there is no last day to write.
 */
export const lastDayInWords = (requirement: RequirementRow) => formatDate(lastDayOf(requirement), pattern) || 'Ongoing'

export const timeframeOf = (requirement: RequirementRow) => `${formatDate(requirement.StartDate, pattern)} - ${lastDayInWords(requirement)}`
