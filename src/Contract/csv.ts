/** The mark at the start tells spreadsheet programs that the text is UTF-8. */
export const csvOf = ({ headers, rows }: { headers: string[]; rows: unknown[][] }) =>
  `\uFEFF${[headers, ...rows].map((row) => row.map(csvCell).join(',')).join('\r\n')}\r\n`

export function csvCell(value: unknown) {
  const text = String(value ?? '')
  // A spreadsheet program would run such a text as a formula.
  const safe = typeof value === 'string' && /^[=+\-@\t\r]/.test(text) ? `'${text}` : text
  // Some programs also split a line at its semicolons or tabs, and then find a formula behind one.
  return /[",;\t\r\n]/.test(safe) ? `"${safe.replaceAll('"', '""')}"` : safe
}
