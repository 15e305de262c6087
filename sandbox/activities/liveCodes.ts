import { createHmac, randomBytes } from 'node:crypto'
import type { AppQRCode } from '#contract/Whitelist'
import { qrCodeOf, qrCodes } from '../data/places'
import { moment } from '../tools/dates'

// A live code's text names the code and the second in which it was shown, and is signed: nobody can make a fresher one of it.

const key = randomBytes(32)

const secondOf = (when: string) => Math.floor(Date.parse(when) / 1000)

function liveText({ AppQRCodeID }: AppQRCode, second: number) {
  const shown = `KV-${AppQRCodeID}-${second}`
  return `${shown}-${createHmac('sha256', key).update(shown).digest('hex').slice(0, 16).toUpperCase()}`
}

/** What a poster or a screen shows now. */
export const textOf = (qrCode: AppQRCode) => (qrCode.ValidForSeconds ? liveText(qrCode, secondOf(moment(0))) : qrCode.Code)

/** The code that a scanned text is of, and whether the text still held so many seconds after a moment. */
export function scanned(text: string) {
  const fixed = qrCodeOf(text)
  if (fixed) return { qrCode: fixed, heldAt: () => !fixed.ValidForSeconds }
  const [, id, second] = String(text).split('-').map(Number)
  const qrCode = qrCodes.find(id)
  if (!qrCode || liveText(qrCode, second!) !== text) return undefined
  return { qrCode, heldAt: (when: string, later = 0) => secondOf(when) + later <= second! + qrCode.ValidForSeconds }
}
