import dayjs from 'dayjs'

const months = 'january february march april may june july august september october november december'.split(' ')

const dayForms = [
  /^(?<year>\d{4})[-/.](?<month>\d\d?)[-/.](?<day>\d\d?)/,
  /^(?<month>\d\d?)[-/. ](?<day>\d\d?)[-/. ](?<year>\d{4}|\d\d)/,
  /^(?<month>\d\d)(?<day>\d\d)(?<year>\d{4})/,
  /^(?<month>[a-z]{3,})\.? ?(?<day>\d\d?)(?:st|nd|rd|th)?[, ]+(?<year>\d{4}|\d\d)/,
  /^(?<day>\d\d?)[- ](?<month>[a-z]{3,})[-., ]+(?<year>\d{4}|\d\d)/,
]

/** The day with which a text begins, as "2027-01-05", and what stands behind it. Nothing where there is no such day. */
export function writtenDay(written: string) {
  const text = written.trim().toLowerCase().replace(/\s+/g, ' ')
  const found = dayForms.map((form) => form.exec(text)).find(Boolean)
  if (!found) return undefined
  const { year = '', month = '', day = '' } = found.groups!
  const monthNumber = Number(month) || months.findIndex((name) => name.startsWith(month)) + 1
  const date = [wholeYear(year), String(monthNumber).padStart(2, '0'), day.padStart(2, '0')].join('-')
  return dayjs(date).format('YYYY-MM-DD') === date ? { day: date, rest: text.slice(found[0].length) } : undefined
}

/** A year of two digits is at most ten years ahead. */
function wholeYear(digits: string) {
  const latest = dayjs().year() + 10
  return digits.length === 2 ? latest - ((latest - Number(digits)) % 100) : Number(digits)
}
