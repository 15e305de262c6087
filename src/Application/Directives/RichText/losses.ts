const synonyms: Record<string, string> = { b: 'strong', i: 'em', del: 's', strike: 's' }
/** Without attributes these only hold the text together, which the editor does in its own way. */
const plain = ['p', 'div', 'span', 'br', 'thead', 'tbody', 'colgroup', 'col']

/** The elements of a text with their attributes and styles, however they are spelled. */
function formattingOf(root: Element) {
  return [...root.querySelectorAll<HTMLElement>('*')].flatMap(({ localName, attributes, style }) => {
    const tag = synonyms[localName] ?? localName
    const given = [...attributes].filter(({ name, value }) => name !== 'style' && value).map(({ name, value }) => `${name}=${value}`)
    const styles = [...style].map((name) => `${name}: ${style.getPropertyValue(name)}`)
    return [...(plain.includes(tag) ? [] : ['']), ...given, ...styles].map((detail) => `${tag} ${detail}`)
  })
}

const parsed = (html: string) => new DOMParser().parseFromString(`<body>${html}`, 'text/html').body
const wordsOf = (root: Element) => root.textContent.replace(/\s/g, '')

/** Whether the editor's version of a text lacks something of the stored one. */
export function losesSomething(stored: string, rewritten: string) {
  const [before, after] = [parsed(stored), parsed(rewritten)]
  const kept = new Set(formattingOf(after))
  return stored.includes('<!--') || wordsOf(before) !== wordsOf(after) || formattingOf(before).some((detail) => !kept.has(detail))
}
