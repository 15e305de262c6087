const entities: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: ' ', rsquo: "'", lsquo: "'" }

/** What people read of a text with markup, in the signs that a keyboard has. */
const plain = (text: string) =>
  text
    .replace(/<\/?[a-z!][^>]*>/gi, '')
    .replace(/&(?:#(\d{1,6})|(\w+));/g, (entity, code?: string, name = '') =>
      code ? String.fromCodePoint(Number(code)) : (entities[name] ?? entity),
    )
    .replace(/[‘’]/g, "'")
    .replace(/[“”]/g, '"')
    .replace(/\s+/g, ' ')
    .toLowerCase()

/** Whether a search finds something in these texts, their markup aside. An empty search finds all. */
export const mentions = (searchText: string | null | undefined, ...texts: (string | null | undefined)[]) => {
  const wanted = plain(searchText ?? '').trim()
  return texts.some((text) => plain(text ?? '').includes(wanted))
}

/** Somebody's whole name in each way in which people look for it. */
export const wholeNames = (first: unknown, last: unknown) => [`${first} ${last}`, `${last} ${first}`, `${last}, ${first}`]

/** The same for a name that stands in one text, where the last name may begin with any word. */
export function turned(fullName: unknown) {
  const words = String(fullName ?? '').split(' ')
  return words.slice(1).flatMap((_, at) => wholeNames(words.slice(0, at + 1).join(' '), words.slice(at + 1).join(' ')))
}
