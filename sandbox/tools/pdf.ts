/**
 * Writes a PDF by hand: lines are wrapped, cut into pages, and put into numbered objects whose
 * positions are listed at the end. Each character has to become one byte, since string lengths
 * serve as byte counts.
 */
const linesOnPage = 22
const lineLength = 80

/**
 * Breaks after a space where it can, and cuts a word of over 80 characters. An empty line matches
 * nothing and stays one line.
 */
const wrapped = (line: string) => line.match(new RegExp(`.{1,${lineLength}}(?:\\s|$)|.{${lineLength}}`, 'g')) ?? ['']

/** The font has Latin letters alone, and the low byte of another one might be a bracket. */
const shown = (text: string) => `(${text.replace(/[\u0100-\uffff]/g, '?').replace(/[\\()]/g, '\\$&')}) Tj T*`

/** Letter-sized pages, each with the heading over its lines of text. */
export function pdfOf(heading: string, text: string[]) {
  const lines = text.flatMap(wrapped)
  const pages = Array.from({ length: Math.ceil(lines.length / linesOnPage) || 1 }, (_, page) => {
    const own = lines.slice(page * linesOnPage, (page + 1) * linesOnPage)
    // Objects 1 to 3 are shared; the first page takes 4 with its content in 5, the next 6 and 7.
    return { number: 4 + 2 * page, content: `BT 30 TL 72 720 Td /F 20 Tf ${shown(heading)} /F 12 Tf ${own.map(shown).join(' ')} ET` }
  })
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Kids [${pages.map(({ number }) => `${number} 0 R`).join(' ')}] /Count ${pages.length} >>`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
    ...pages.flatMap(({ number, content }) => [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 612 792] /Contents ${number + 1} 0 R /Resources << /Font << /F 3 0 R >> >> >>`,
      `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    ]),
  ]
  let body = '%PDF-1.4\n'
  let places = '0000000000 65535 f \n'
  for (const [index, object] of objects.entries()) {
    // Noted before the object is added, while the length is still where it starts.
    places += `${String(body.length).padStart(10, '0')} 00000 n \n`
    body += `${index + 1} 0 obj\n${object}\nendobj\n`
  }
  const size = objects.length + 1
  return Buffer.from(
    `${body}xref\n0 ${size}\n${places}trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${body.length}\n%%EOF\n`,
    'latin1',
  )
}
