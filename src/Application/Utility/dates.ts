import { formatDate, serverDay } from '#framework/dates'

/** The local moment of a text "YYYY-MM-DD HH:mm:ss"; an invalid date when one of its parts is missing. */
export function getDate(text?: string | null): Date | '' {
  if (!text) return ''
  const [year, month, day, hour, minute, second] = text.split(/[- :]/).map(Number)
  return new Date(year!, month! - 1, day!, hour!, minute!, second!)
}

/** "M/D/YYYY" */
export function getShortDate(text?: string | null) {
  const date = getDate(text)
  return date && `${date.getMonth() + 1}/${date.getDate()}/${date.getFullYear()}`
}

/** What an input of type "date" takes. */
export const getDateStringForInput = (date?: Date | null) => (date ? serverDay(date) : '')

/** "MM/DD/YYYY" of the day that an input of type "date" gives. */
export const getDateStringFromInput = (text?: string | null) => formatDate(text, 'MM/DD/YYYY')
