/**
 * The forms of an RSA key. It is stored as PKCS#1 in PEM, Web Crypto reads and writes PKCS#8, and the server takes the
 * public half as an OpenSSH line. The first two are nested elements of a tag, a length and a content.
 */
type Bytes = Uint8Array<ArrayBuffer>

const label = 'RSA PRIVATE KEY'

export function toPem(pkcs1: Bytes) {
  const lines = toBase64(pkcs1).match(/.{1,64}/g) ?? []
  return [`-----BEGIN ${label}-----`, ...lines, `-----END ${label}-----`, ''].join('\n')
}

export function fromPem(pem: string): Bytes {
  const base64 = pem.split(`-----BEGIN ${label}-----`)[1]?.split(`-----END ${label}-----`)[0]
  if (!base64) throw new Error('This is no private key in PEM form.')
  return Uint8Array.from(atob(base64), (character) => character.charCodeAt(0))
}

const sequence = 0x30
const octets = 0x04
/** Version 0, and the algorithm: RSA encryption without parameters. */
const pkcs8Head = [0x02, 1, 0, sequence, 13, 0x06, 9, 0x2a, 0x86, 0x48, 0x86, 0xf7, 0x0d, 1, 1, 1, 0x05, 0]

export const toPkcs8 = (pkcs1: Bytes) => element(sequence, [...pkcs8Head, ...element(octets, [...pkcs1])])

export const fromPkcs8 = (pkcs8: Bytes) => contents(contents(pkcs8)[0]!)[2]!

/** The public half, as in an authorized_keys file. */
export function toOpenSsh(pkcs1: Bytes) {
  const [, modulus, exponent] = contents(contents(pkcs1)[0]!)
  const type = 'ssh-rsa'
  const fields = [new TextEncoder().encode(type), exponent!, modulus!]
  return `${type} ${toBase64(Uint8Array.from(fields.flatMap((field) => [...bigEndian(field.length, 4), ...field])))}`
}

export const toBase64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes))

function element(tag: number, content: number[]): Bytes {
  const size = content.length
  const length = size < 0x80 ? [size] : [0x82, ...bigEndian(size, 2)]
  return Uint8Array.from([tag, ...length, ...content])
}

/** The contents of the elements that follow each other in `bytes`. */
function contents(bytes: Bytes) {
  const found: Bytes[] = []
  for (let at = 0; at < bytes.length;) {
    let length = bytes[at + 1]!
    let start = at + 2
    if (length >= 0x80) {
      const digits = bytes.slice(start, start + length - 0x80)
      start += digits.length
      length = digits.reduce((sum, digit) => sum * 256 + digit, 0)
    }
    at = start + length
    found.push(bytes.slice(start, at))
  }
  return found
}

const bigEndian = (value: number, size: number) => Array.from({ length: size }, (_, index) => (value >>> (8 * (size - 1 - index))) & 0xff)
