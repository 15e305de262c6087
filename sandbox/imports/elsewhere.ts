import { organizationOf } from '../data/organizations'
import type { Call } from '../server/answers'
import { actingEmployerID } from '../server/who'
import { asMarkup } from '../tools/escapeHtml'

/** Why a file's review doesn't open: the next file is uploaded from there, and goes to the organisation acted for. */
export function belongsElsewhere(EmployerID: number, call: Call) {
  if (EmployerID === actingEmployerID(call)) return undefined
  return `This file belongs to ${asMarkup(organizationOf(EmployerID)!.Organization)}. Choose that organization in the menu to open it.`
}
