/*
 * Turns an item's author, length and date into short texts for display.
 */
import { formatDate } from '#framework/dates'

export const byline = (author: string | undefined) => (!author || author.toUpperCase().includes('BY ') ? author : `by ${author}`)

export function readTime(wordCount: number | null | undefined, wordsPerMinute: number | undefined) {
  if (!Number(wordCount) || !wordsPerMinute) return ''
  // At 600 words a minute, 20 words round to 0, which the next line still reads as one minute.
  const minutes = Math.round(Number(wordCount) / wordsPerMinute)
  return `Read time about ${minutes <= 1 ? '1 minute' : `${minutes} minutes`}`
}

export const publishDay = (date: string | undefined) => formatDate(date, 'ddd MMMM D, YYYY')
