import type { SurveyPage } from '#contract/Surveys'

const mostEntries = 7

/** A run of pages of one name has one entry; the first and the last page have theirs only while they show. */
function showDisplayHeader(names: string[], index: number, current: number) {
  const [before, name, next] = [names[index - 1], names[index], names[index + 1]]
  if (index === current) return true
  if (index === 0 || !next) return false
  return name !== (index < current ? next : before)
}

/** The entry's lines: a word on each, cut short. */
export function displayPageName(name: string, isShown: boolean) {
  const [longest, kept] = isShown ? [11, 10] : [8, 8]
  return name.split(' ').map((word) => (word.length > longest ? `${word.slice(0, kept)}...` : word))
}

/** What the bar over a survey shows. Of many entries it keeps those around the page in view. */
export function stepperOf(pages: Pick<SurveyPage, 'name'>[], current: number) {
  const names = pages.map(({ name }) => name ?? '')
  const all = [...names.keys()].filter((index) => showDisplayHeader(names, index, current))
  const start = Math.max(0, Math.min(all.indexOf(current) - 3, all.length - mostEntries))
  const entries = all.slice(start, start + mostEntries)
  return {
    entries,
    hasEarlier: start > 0,
    /** How many pages follow the last entry, where entries are left out. */
    more: start + mostEntries < all.length ? pages.length - 1 - entries.at(-1)! : 0,
    showsSubmit: current >= pages.length - 4,
  }
}
