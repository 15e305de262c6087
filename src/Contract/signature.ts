import { hmac } from '@noble/hashes/hmac.js'
import { sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/**
 * The shared-key signature of a call: lower-case hexadecimal HMAC-SHA1 of the endpoint's name and the time. The key is the
 * setting `signingKey`, which the server holds too.
 */
export const callSignature = (signingKey: string, svc: string, ts: number) =>
  bytesToHex(hmac(sha1, utf8ToBytes(signingKey), utf8ToBytes(`${svc}${ts}`)))
