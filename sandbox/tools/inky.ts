/**
 * Turns mail markup into HTML tables with inline styles, by swapping tags in one pass over the
 * text. Opening and closing tags are replaced independently, with no tree behind them, so badly
 * nested markup stays badly nested. Columns are twelfths of the width: a `large` of 6 gives 6 /
 * 0.12, or 50%.
 */
type Attribute = (name: string) => string | undefined

const box = (style: string) => `<table role="presentation" style="width: 100%; border-spacing: 0; ${style}"><tr>`
const boxed = (outer: string, inner = '') => [() => `${box(outer)}<td style="${inner}">`, '</td></tr></table>'] as const
const link = (style: string) => [(of: Attribute) => `<a href="${of('href') ?? '#'}" style="${style}">`, '</a>'] as const

/** What each element opens and closes with. */
const elements: Record<string, readonly [open: (of: Attribute) => string, close: string]> = {
  container: boxed('max-width: 580px; margin: 0 auto'),
  wrapper: boxed(''),
  callout: boxed('margin-bottom: 16px; background: #eef6e2', 'padding: 12px 16px'),
  center: boxed('', 'text-align: center'),
  menu: boxed(''),
  row: [() => box(''), '</tr></table>'],
  columns: [
    (of) =>
      `<td style="padding: 0 8px 16px; vertical-align: top${of('large') ? `; width: ${Math.round(Number(of('large')) / 0.12)}%` : ''}">`,
    '</td>',
  ],
  button: link('display: inline-block; padding: 10px 20px; border-radius: 6px; background: #47780f; color: #fff; text-decoration: none'),
  item: link('margin-right: 16px'),
  spacer: [(of) => `<div style="height: ${Number(of('size')) || 16}px"></div>`, ''],
  'h-line': [() => '<hr>', ''],
}

/**
 * Built from the keys above, so a new element needs no change here. The lookahead demands that the
 * name ends, or "items" would be taken for "item".
 */
const tag = new RegExp(`<(/?)(${Object.keys(elements).join('|')})(?=[\\s/>])([^>]*)>`, 'gi')

/** A whole mail from the most common elements of the Inky markup; all else stays as it is. */
export function inkyToHtml(markup: string) {
  const body = markup.replace(tag, (_, closes: string, name: string, attributes: string) => {
    const [open, close] = elements[name.toLowerCase()]!
    // The space before the name keeps "data-href" from passing for "href". Double quotes from a
    // single-quoted value are escaped, as the output puts it between double ones.
    const valueOf: Attribute = (wanted) => new RegExp(`\\s${wanted}=(["'])(.*?)\\1`).exec(attributes)?.[2]?.replaceAll('"', '&quot;')
    return closes ? close : open(valueOf)
  })
  return `<!doctype html><html lang="en"><meta charset="utf-8"><body style="font: 16px/1.5 sans-serif; color: #1d2a20">${body}</body></html>`
}
