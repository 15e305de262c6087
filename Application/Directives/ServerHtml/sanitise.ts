import DOMPurify from 'dompurify'

/** Our own elements that a text may hold, and the attributes that it may give them. */
const ownElements = /^(help-icon|help-btn|internal-help|help-footer|help-text)$/
const ownAttributes = /^(data|extra|helptext|icon|panels)$/

export const isOwnElement = (name: string) => ownElements.test(name)

// http, https, mailto, tel, and addresses without a scheme.
const allowedAddress = /^(?:(?:https?|mailto|tel):|[^a-z]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i

/** The text as markup without anything that runs, sends or covers the rest of the page. */
export function sanitise(html: string) {
  const fragment = DOMPurify.sanitize(html, {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'dialog'],
    ADD_TAGS: ['iframe'],
    ALLOWED_URI_REGEXP: allowedAddress,
    CUSTOM_ELEMENT_HANDLING: { tagNameCheck: ownElements, attributeNameCheck: ownAttributes, allowCustomizedBuiltInElements: false },
    RETURN_DOM_FRAGMENT: true,
  })
  return [...(fragment?.childNodes ?? [])]
}
