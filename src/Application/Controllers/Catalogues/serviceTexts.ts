import { serviceTexts, type AppDevice } from '#contract/Catalogues'

const marker = '&&&AppDL&&&'
const blocks = 'p, div, h1, h2, h3, h4, h5, h6, blockquote, pre, table, li, ol, ul'

const withTexts = (service: AppDevice, change: (text: string, name: string) => string): AppDevice => ({
  ...service,
  ...Object.fromEntries(serviceTexts.flatMap((name) => (service[name] ? [[name, change(service[name], name)]] : []))),
})

/** Steps are numbered on the connect page, and so they are in the editor. */
export const withLists = (stored: AppDevice) =>
  withTexts(stored, (items, name) => (name.startsWith('Instructions') ? `<ol>${items}</ol>` : `<ul>${items}</ul>`))

export const withItems = (edited: AppDevice) => withTexts(edited, itemsOf)

/** The items of a text's lists; what stands outside of them becomes items too. */
export function itemsOf(html: string) {
  const page = new DOMParser().parseFromString(`<body>${html}`, 'text/html')
  const items: Element[] = []
  let loose: Element | undefined
  for (const node of [...page.body.childNodes]) {
    const block = node instanceof Element && node.matches(blocks) ? node : undefined
    if (block?.matches('ol, ul')) items.push(...block.children)
    else if (block?.matches('li')) items.push(block)
    else {
      if (block || !loose) items.push((loose = page.createElement('li')))
      loose.append(node)
    }
    if (block) loose = undefined
  }
  return items
    .filter((item) => item.textContent.trim() || item.querySelector(':not(p, br)'))
    .map(withoutParagraph)
    .join('')
    .replaceAll(marker.replaceAll('&', '&amp;'), marker)
}

/** The editor puts a paragraph into each item, which would push the steps apart. */
function withoutParagraph(item: Element) {
  const only = item.childNodes.length === 1 && item.firstElementChild
  if (only && only.matches('p') && !only.attributes.length) only.replaceWith(...only.childNodes)
  return item.outerHTML
}
