const tag = /<(\/?)(?:[\w.-]+:)?([\w.-]+)((?:\s+[\w:.-]+\s*=\s*(?:"[^"<]*"|'[^'<]*'))*)\s*(\/?)>/g
const asides = /<\?[^]*?\?>|<!--[^]*?-->|<!\[CDATA\[[^]*?\]\]>/g

/** The entity id in an identity provider's SAML metadata; nothing for any other text, also for one that breaks off. */
export function providerIn(text: string) {
  const xml = text.replace(asides, '').trim()
  if (!xml.startsWith('<') || xml.replace(tag, '').includes('<')) return undefined
  const open: { name: string; attributes: string }[] = []
  let entity: string | undefined
  for (const [, closes, name = '', attributes = '', isEmpty] of xml.matchAll(tag)) {
    if (closes && open.pop()?.name !== name) return undefined
    if (closes) continue
    const [outer, inner] = open.slice(-2)
    if (name === 'SingleSignOnService' && outer?.name === 'EntityDescriptor' && inner?.name === 'IDPSSODescriptor')
      entity ??= outer.attributes
    if (!isEmpty) open.push({ name, attributes })
  }
  return open.length ? undefined : entity?.match(/\sentityID\s*=\s*(["'])(.+?)\1/)?.[2]
}
