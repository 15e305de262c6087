import { escapeHtml } from '../tools/escapeHtml'

/** One page under a brand's name, to print or to show on a screen. It needs no other file, so that it can be saved. */
export const sheet = (brand: string, title: string, body: string, head = '') => `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escapeHtml(title)}</title>
${head}
<style>
  body { max-width: 38rem; margin: 0 auto; padding: 32px 24px; font: 18px/1.5 system-ui, sans-serif; color: #1d2a20; background: #fff; text-align: center }
  header { color: #47780f; font-weight: 700; letter-spacing: 0.08em; text-transform: uppercase }
  h1 { margin: 8px 0; font-size: 2.2rem; line-height: 1.2 }
  p { margin: 8px 0 }
  svg { width: 300px; max-width: 100% }
  code { font-size: 0.9rem; user-select: all }
  @media print, (min-height: 800px) { svg { width: 460px } }
</style>
<header>${escapeHtml(brand)}</header>
<main><h1>${escapeHtml(title)}</h1>${body}</main>
</html>`

export const paragraphs = (...texts: string[]) => texts.map((text) => `<p>${escapeHtml(text)}</p>`).join('')

export const fileNameOf = (title: string, extension: string) => `${title.toLowerCase().replace(/\W+/g, '-')}.${extension}`
