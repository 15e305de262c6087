/** How many parts a key of each type has, its name among them. */
const partsOfType: Record<string, number> = {
  'ssh-rsa': 3,
  'ssh-ed25519': 2,
  'ecdsa-sha2-nistp256': 3,
  'ecdsa-sha2-nistp384': 3,
  'ecdsa-sha2-nistp521': 3,
}

/** The key in one line of OpenSSH's public form, without its comment; nothing for any other text. */
export function publicKeyIn(text: string) {
  const [, type = '', key = ''] = /^(\S+)[ \t]+([A-Za-z\d+/]+={0,2})(?:[ \t].*)?$/.exec(text.trim()) ?? []
  const parts = partsOf(Buffer.from(key, 'base64'))
  return parts && parts.length === partsOfType[type] && parts[0]!.toString() === type ? key : undefined
}

/** Each part stands behind its length. Nothing if one is cut off. */
function partsOf(bytes: Buffer) {
  const parts: Buffer[] = []
  let at = 0
  while (at + 4 <= bytes.length) {
    const end = at + 4 + bytes.readUInt32BE(at)
    parts.push(bytes.subarray(at + 4, end))
    at = end
  }
  return at === bytes.length ? parts : undefined
}
