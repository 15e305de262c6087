/*
 * Drives the rich text component in a mounted app and checks what it writes back to its model and
 * when it shows the source instead. The tests go through `open`, which ties both directions
 * together: an edit updates the ref, and a value put into the ref reaches the component as the
 * next record.
 */
import type { Editor } from '@tiptap/core'
import { expect, onTestFinished, test } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import RichText from './rich-text.vue'

/**
 * The editor may not stand there right after mounting, so its element is polled for; tiptap keeps
 * the instance on that element as `editor`. `showsSource` looks anew at each call, since the
 * answer can change with the model.
 */
async function open(stored: string | null | undefined) {
  const html = ref<string | null | undefined>(stored)
  const place = document.createElement('div')
  const app = createApp(() =>
    h(RichText, { label: 'Text', toolbar: [], modelValue: html.value, 'onUpdate:modelValue': (text) => (html.value = text) }),
  )
  app.mount(place)
  onTestFinished(() => app.unmount())
  await expect.poll(() => place.querySelector('.tiptap')).toBeTruthy()
  const { editor } = place.querySelector<Element & { editor: Editor }>('.tiptap')!
  return { html, editor, showsSource: () => !!place.querySelector('textarea') }
}

// Markup that is merely spelt otherwise, such as `<B>` or `COLOR:#B3261E`, is among the false
// rows: being rewritten doesn't count as a loss.
test.each([
  [true, '<div style="padding: 8px">Note</div>'],
  [true, '<img src="/a.png" style="width: 50%">'],
  [true, '<table><tr><td bgcolor="#fff3b0">1</td></tr></table>'],
  [true, '<p style="color: red">Red</p><p><span style="color: red">too</span></p>'],
  [true, '<style>p { margin: 0 }</style><p>Text</p>'],
  [true, '<p>Text<!-- keep --></p>'],
  [true, '<help-text data="goals">Goals</help-text>'],
  [false, 'Plain words'],
  [false, '<div><B>Bold</B> <i>and</i>\n <span style="COLOR:#B3261E">red</span></div><p><br></p>'],
  [false, '<h2 style="text-align:center">Title</h2><ul><li><a href="https://example.com" target="_blank">Link</a></li></ul>'],
  [false, '<p><img src="/a.png" width="120"><help-icon data="goals"></help-icon></p>'],
])('opens as source only what the editor would lose something of: %s for %s', async (source, stored) => {
  expect((await open(stored)).showsSource()).toBe(source)
})

test('what the tools write opens with the tools again', async () => {
  const { html, editor } = await open('')
  editor.chain().insertContent('Text').selectAll().setColor('#b3261e').setLink({ href: 'https://example.com' }).run()
  // The four letters lie between positions 1 and 5, so 5 puts the cursor behind them; otherwise
  // the selection made above would still cover the text.
  editor.chain().setTextSelection(5).insertTable({ rows: 2, cols: 2 }).run()
  expect(html.value).toMatch(/<a .*<table/)
  expect((await open(html.value!)).showsSource()).toBe(false)
})

test('a text that the record lacked can be written and taken back', async () => {
  const { html, editor } = await open(undefined)
  editor.commands.insertContent('x')
  expect(html.value).toBe('<p>x</p>')
  editor.commands.clearContent()
  expect(html.value).toBe('')
})

test('a text that nobody changed stays as it came, and the next record begins afresh', async () => {
  const stored = '<UL><li><b>One</b></UL>'
  const { html, editor, showsSource } = await open(stored)
  // List, item and paragraph each take one position to open, so "O" lies between 3 and 4 and the
  // cursor lands before "n".
  editor.commands.setTextSelection(4)
  expect(html.value).toBe(stored)
  editor.commands.insertContent('x')
  expect(html.value).toContain('<strong>Oxne</strong>')
  editor.commands.undo()
  expect(html.value).toBe(stored)

  // Leaves a step to undo, so that the undo after each new record can show that the former text
  // doesn't come back.
  editor.commands.clearContent()
  for (const [next, source] of [['<div class="box">Two</div>', true] as const, [null, false] as const]) {
    html.value = next
    await nextTick()
    editor.commands.undo()
    expect([html.value, showsSource()]).toEqual([next, source])
  }
})

test.each([
  ['a list', '<ol><li>One</li><li>Two</li></ol>', 'Two'],
  ['a table', '<table><tr><td>One</td><td>Two</td></tr></table>', 'Two'],
])('Tab leaves %s as it is, and the text', async (_, stored, word) => {
  const { html, editor } = await open(stored)
  const { dom } = editor.view
  const press = (key: string, more = {}) => {
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true, ...more })
    dom.dispatchEvent(event)
    return event.defaultPrevented
  }
  // A text node's position lies just before its first letter, so the cursor goes to the start of
  // "Two", in the second item or cell.
  editor.state.doc.descendants((node, at) => void (node.text === word && editor.commands.setTextSelection(at)))
  for (const shiftKey of [false, true]) expect(press('Tab', { shiftKey })).toBe(false)
  expect(html.value).toBe(stored)
  if (!stored.includes('<li>')) return
  expect(press(']', { ctrlKey: true })).toBe(true)
  expect(html.value).toMatch(/<li>.*One.*<ol>.*Two/)
})
