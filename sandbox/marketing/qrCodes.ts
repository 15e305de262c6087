import { renderSVG } from 'uqr'
import type { ListedQRCode } from '#contract/Marketing'
import type { AppQRCode } from '#contract/Whitelist'
import { textOf } from '../activities/liveCodes'
import { activityTypeByID } from '../data/activities'
import { brandOf, brands } from '../data/organizations'
import { places, qrCodes } from '../data/places'
import { entriesIn } from '../data/plans'
import type { Call } from '../server/answers'
import { actingEmployerID, isAdmin, isStaff } from '../server/who'
import { escapeHtml } from '../tools/escapeHtml'
import { day } from '../tools/dates'
import { opaqueID } from '../tools/ids'
import { fileNameOf, paragraphs, sheet } from './sheet'

/** Those in use, or soon to be, whose activity one of the organisation's plans records by QR code. */
export function qrCodesOf(EmployerID: number) {
  const entries = entriesIn(EmployerID)
  return qrCodes.current.filter(
    ({ IsActive, EndDate, ActivityTypeID }) =>
      IsActive &&
      (!EndDate || EndDate >= day(0)) &&
      entries.some((each) => each.AllowQRCodeActivity && each.ActivityTypeID === ActivityTypeID),
  )
}

export function listedCode({ AppQRCodeID, ActivityWhitelistID, ActivityTypeID, ValidForSeconds }: AppQRCode): ListedQRCode {
  const place = places.find(ActivityWhitelistID)
  return {
    AppQRCodeIDLong: opaqueID('qr code', AppQRCodeID),
    FriendlyName: place?.Title ?? activityTypeByID(ActivityTypeID)!.Type,
    Address: [place?.Address, place?.City].filter(Boolean).join(', '),
    ValidForSeconds: ValidForSeconds || null,
  }
}

export const longBrandingID = ({ BrandingID }: { BrandingID: number }) => opaqueID('brand', BrandingID)

/** Whoever reads a code can check in from anywhere, so members get none. */
function codeFor(call: Call, idLong: string | null) {
  const offered = isStaff(call) ? qrCodes.current : isAdmin(call) ? qrCodesOf(actingEmployerID(call)) : []
  return offered.find((each) => listedCode(each).AppQRCodeIDLong === idLong)
}

function pageOf(qrCode: AppQRCode, brand: string, head?: string) {
  const { FriendlyName, Address } = listedCode(qrCode)
  const text = textOf(qrCode)
  const picture = `<div role="img" aria-label="QR code">${renderSVG(text, { ecc: 'M', border: 4 })}</div>`
  const steps = `Open the ${brand} app, add a ${activityTypeByID(qrCode.ActivityTypeID)!.Type} and scan this code.`
  return sheet(brand, FriendlyName, `${paragraphs(Address)}${picture}<code>${escapeHtml(text)}</code>${paragraphs(steps)}`, head)
}

export function qrPoster({ id, call }: { id: string; call: Call }) {
  const qrCode = codeFor(call, id)
  if (!qrCode || qrCode.ValidForSeconds) return undefined
  const name = fileNameOf(`${listedCode(qrCode).FriendlyName} poster`, 'html')
  return { type: 'text/html; charset=utf-8', data: pageOf(qrCode, brandOf(actingEmployerID(call)).Name), name }
}

export function livePage(call: Call, { searchParams }: URL) {
  const qrCode = codeFor(call, searchParams.get('code'))
  if (!qrCode?.ValidForSeconds) return undefined
  const brand = brands.current.find((each) => longBrandingID(each) === searchParams.get('brand')) ?? brandOf(actingEmployerID(call))
  // A little early, so that a scan in a text's last moment still arrives in time.
  const refresh = `<meta http-equiv="refresh" content="${Math.max(1, qrCode.ValidForSeconds - 3)}">`
  return { type: 'text/html; charset=utf-8', data: pageOf(qrCode, brand.Name, refresh), headers: { 'Cache-Control': 'no-store' } }
}
