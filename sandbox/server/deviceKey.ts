import { createPublicKey, verify } from 'node:crypto'
import { canonicalize } from '#contract/canonicalize'
import type { UnifyRequest } from '#contract/envelope'

/** Whether `sign` is the signature of this key's owner over all the other members. The key is an OpenSSH line. */
export function isSignedBy(publickey: string, { sign, ...members }: UnifyRequest) {
  const [, e, n] = fields(Buffer.from(publickey.split(' ')[1] ?? '', 'base64'))
  if (!e || !n || !sign) return false
  const key = createPublicKey({ format: 'jwk', key: { kty: 'RSA', e: e.toString('base64url'), n: n.toString('base64url') } })
  return verify('sha256', Buffer.from(canonicalize(members)), key, Buffer.from(sign, 'base64'))
}

/** The fields of a public key, each behind its length. */
function fields(blob: Buffer) {
  const found: Buffer[] = []
  for (let at = 0; at + 4 <= blob.length;) {
    const end = at + 4 + blob.readUInt32BE(at)
    found.push(blob.subarray(at + 4, end))
    at = end
  }
  return found
}
