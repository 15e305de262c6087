const singleQuotedOrName = /"[^"]*"|'([^']*)'|([{,]\s*)([A-Za-z_$][\w$]*)\s*:/g

/** Reads a written value such as 'text', 12, true, [1, 2] or {view: 'worker'}; nothing if it is anything else. */
export function parseLiteral(text: string): unknown {
  const json = text.replace(singleQuotedOrName, (whole, single?: string, before?: string, name?: string) => {
    if (single !== undefined) return JSON.stringify(single)
    return name ? `${before}"${name}":` : whole
  })
  try {
    return JSON.parse(json) as unknown
  } catch {
    return undefined
  }
}

/** Like `parseLiteral`; what is no written value counts as plain text. */
export function readLiteral(text: string): unknown {
  const value = parseLiteral(text)
  return value === undefined ? text : value
}
