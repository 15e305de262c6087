import { csvCell } from '#contract/csv'
import { typeByID } from '../data/payoutTypes'
import { companyOf, type Fulfillment } from '../data/payoutWays'

export interface PayoutLine {
  UniqueID: string
  FirstName: string
  LastName: string
  Amount: number
}

/** Fills in plain placeholders. Whatever else Twig can do stays as it is written. */
const filled = (template: string, values: Record<string, unknown>, write: (value: unknown) => string) =>
  template.replace(/\{\{\s*(\w+)\s*\}\}/g, (placeholder, name: string) => (Object.hasOwn(values, name) ? write(values[name]) : placeholder))

/** A fulfilment's file of a day, as the `body` of a reply. From the second `turn` on its name has the number. */
export function payoutFile(way: Fulfillment, Date: string, lines: PayoutLine[], turn = 1) {
  const { settings } = way
  const format = typeByID(settings.DisbursementTypeID)
  const name = settings.NameTwigTemplateOverride || format?.NameTwigTemplate || 'disbursement-{{ Date }}.csv'
  const line = settings.FileTwigTemplateOverride || format?.FileTwigTemplate || '{{ UniqueID }},{{ FullName }},{{ Amount }}'
  const { CompanyName, DeductionCode, EmployerCode } = settings
  const ofFile = { Date, CompanyName, DeductionCode, EmployerCode, EmployerCodeSimple: companyOf(way) }
  const valuesOf = ({ UniqueID, FirstName, LastName, Amount }: PayoutLine) => ({
    ...ofFile,
    ...{ UniqueID, FirstName, LastName, FullName: `${FirstName} ${LastName}`, Amount: Amount.toFixed(2) },
  })
  const filename = filled(name, ofFile, (value) => String(value ?? ''))
    .replace(/[^\w.-]+/g, '_')
    .replace(/--+/g, '-')
  return {
    type: 'text/csv',
    filename: turn > 1 ? filename.replace(/(\.\w+)?$/, `-${turn}$1`) : filename,
    data: lines.map((each) => `${filled(line, valuesOf(each), csvCell)}\r\n`).join(''),
  }
}
