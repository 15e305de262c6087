import type { Config, DOMPurify } from 'dompurify'
import { shallowRef } from 'vue'

/** Our own elements that a text may hold, and the attributes that it may give them. */
export const ownElementNames = ['help-icon', 'help-btn', 'internal-help', 'help-footer', 'help-text', 'app-download']
const ownElements = new RegExp(`^(${ownElementNames.join('|')})$`)
const ownAttributes = /^(data|extra|helptext|icon|panels)$/

export const isOwnElement = (name: string) => ownElements.test(name)

const rules = {
  USE_PROFILES: { html: true },
  // A field or a button would take part in the form around the text.
  FORBID_TAGS: ['style', 'form', 'dialog', 'input', 'select', 'option', 'optgroup', 'datalist', 'textarea', 'button', 'label'],
  FORBID_ATTR: ['popover', 'popovertarget', 'popovertargetaction'],
  ADD_TAGS: ['iframe'],
  // http, https, mailto, tel, and addresses without a scheme.
  ALLOWED_URI_REGEXP: /^(?:(?:https?|mailto|tel):|[^a-z]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i,
  CUSTOM_ELEMENT_HANDLING: { tagNameCheck: ownElements, attributeNameCheck: ownAttributes, allowCustomizedBuiltInElements: false },
  RETURN_DOM_FRAGMENT: true,
} satisfies Config

/** Comes with the first markup, so that the first screen doesn't wait for it. */
const cleaner = shallowRef<DOMPurify>()

export async function loadCleaner() {
  cleaner.value ??= (await import('dompurify')).default
}

/** The text as markup without anything that runs, sends or covers the rest of the page; as mere text until that can be done. */
export function sanitise(html: string): Node[] {
  if (!/[<&]/.test(html)) return [new Text(html)]
  if (cleaner.value) return [...(cleaner.value.sanitize(html, rules)?.childNodes ?? [])]
  void loadCleaner()
  return [new Text(new DOMParser().parseFromString(html, 'text/html').body.textContent)]
}
