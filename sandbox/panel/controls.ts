/** The few controls that the panel's sections consist of. */

export function element<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  properties: Record<string, unknown> = {},
  ...content: (Node | string)[]
) {
  // Sets properties of the DOM object and not attributes, so callers write `className`, and can
  // pass functions as `onclick` or `onsubmit`.
  const made = Object.assign(document.createElement(tag), properties)
  made.append(...content)
  return made
}

export const section = (title: string, ...content: Node[]) => element('section', {}, element('h2', {}, title), ...content)

/**
 * The type keeps the button from submitting a form that it may stand in.
 */
export const button = (text: string, onclick: () => void) => element('button', { type: 'button', onclick }, text)

/** A field whose text goes with Enter or its button. */
export function sender(label: string, value: string, send: (text: string) => void) {
  const input = element('input', { value, spellcheck: false })
  const onsubmit = (event: SubmitEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault()
    send(input.value)
  }
  return element('form', { onsubmit }, element('label', {}, label, input), element('button', {}, 'Send'))
}

export function choice(label: string, options: Record<string, string>, value: string, choose: (value: string) => void) {
  // If no key equals the value, no option is marked and the browser shows the first one.
  const entries = Object.entries(options).map(([id, text]) => element('option', { value: id, selected: id === value }, text))
  const select = element('select', {}, ...entries)
  select.onchange = () => choose(select.value)
  return element('label', {}, label, select)
}

export function toggle(label: string, checked: boolean, change: (checked: boolean) => void) {
  const input = element('input', { type: 'checkbox', checked })
  input.onchange = () => change(input.checked)
  // The input lies inside its label, so a click on the text switches it too and no id is needed.
  return element('label', { className: 'toggle' }, input, label)
}
