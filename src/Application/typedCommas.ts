const isNumberField = (field: EventTarget | null): field is HTMLInputElement => field instanceof HTMLInputElement && field.type === 'number'

/** Several commas, or one before a point, can only stand between thousands. */
const mayBeDecimal = (text: string | null) => /^[^.,]*,[^.,]*$/.test(text ?? '')

/** Unlike a new `value`, it can be undone, and the field still tells of its change when it is left. */
const insert = (text: string) => document.execCommand('insertText', false, text)

function joinThousands(field: HTMLInputElement, added?: string) {
  if (!/^-?[1-9]\d*\.(\d{3})+$/.test(field.value)) return
  // The cursor stays before digits that stood there already.
  if (added === ',') return document.execCommand('delete')
  const text = field.value.replace('.', '')
  field.select()
  insert(text)
}

/** Writes where the cursor stands in the field that has the focus. */
export function writeInto(field: EventTarget | null, text: string) {
  if (!isNumberField(field) || !mayBeDecimal(text)) return insert(text)
  insert(text.replace(',', '.'))
  joinThousands(field, text)
}

/**
 * Browsers drop the comma of a number field, so that "1,5" would become 15. Here it becomes a decimal point, which goes
 * again once whole thousands follow it, as in "1,500".
 */
export function readTypedCommas() {
  /** The field whose point was typed as a comma, while only digits follow it or go. */
  let pointed: EventTarget | null = null

  window.addEventListener('beforeinput', (event) => {
    const { target: field, data, inputType } = event
    if (!/^\d$/.test(data ?? '') && !inputType.startsWith('delete')) pointed = null
    // A field that takes digits alone has refused the comma already. What a keyboard composes can't be held back, and would come twice.
    if (event.defaultPrevented || !event.cancelable) return
    if (!isNumberField(field) || !mayBeDecimal(data) || (data === ',' && field.value.includes('.'))) return
    event.preventDefault()
    writeInto(field, data!)
    pointed = field
  })
  window.addEventListener('input', ({ target }) => isNumberField(target) && target === pointed && joinThousands(target), true)
  window.addEventListener('change', () => (pointed = null), true)
}
