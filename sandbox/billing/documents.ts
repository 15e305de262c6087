/*
 * Formats dollar amounts and builds the PDFs of billing, whose head shows the time of printing and
 * falls back to the organisation's own name.
 */
import { organizationOf } from '../data/organizations'
import { units } from '../data/units'
import type { StreamedDocument } from '../pages/file-streamer'
import { inUnit } from '../plans/amounts'
import { moment } from '../tools/dates'
import { pdfOf } from '../tools/pdf'

export const dollars = (amount: number) => inUnit(amount, units.dollar)

/**
 * The title serves both as the file's name and as the title given to `pdfOf`.
 */
export const pdfDocument = (title: string, lines: string[]): StreamedDocument => ({
  type: 'application/pdf',
  name: `${title}.pdf`,
  data: pdfOf(title, lines),
})

/** An invoice's head stays as it was printed, until the PDF is made again. */
export const printedHead = (EmployerID: number, name?: string | null, more: string[] = []) => [
  `Printed ${moment(0)}`,
  name || organizationOf(EmployerID)!.Organization,
  ...more,
]
