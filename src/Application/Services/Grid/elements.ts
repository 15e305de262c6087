/** An element with these properties and contents; texts among the contents stay texts. */
export function element<Name extends keyof HTMLElementTagNameMap>(
  name: Name,
  properties: Partial<HTMLElementTagNameMap[Name]> = {},
  ...contents: (Node | string | undefined)[]
) {
  const made = Object.assign(document.createElement(name), properties) as HTMLElementTagNameMap[Name]
  made.append(...contents.filter((content) => content !== undefined))
  return made
}

/** An icon of the icon set as an element; without a label it only decorates. */
export function icon(paths: string, label?: string, color = 'currentColor') {
  const svg = document.createElementNS('http://www.w3.org/2000/svg', 'svg')
  svg.setAttribute('viewBox', '0 0 24 24')
  svg.setAttribute('class', 'grid-icon')
  svg.style.color = color
  if (label) {
    svg.setAttribute('role', 'img')
    svg.setAttribute('aria-label', label)
  } else svg.setAttribute('aria-hidden', 'true')
  for (const part of paths.split('&&')) {
    const [d, style] = part.split('@@') as [string, string?]
    if (style?.includes('fill:none')) continue
    const path = document.createElementNS(svg.namespaceURI!, 'path')
    path.setAttribute('d', d)
    svg.append(path)
  }
  return svg
}
