import { Extension, Node } from '@tiptap/core'
import { Image } from '@tiptap/extension-image'
import { Subscript } from '@tiptap/extension-subscript'
import { Superscript } from '@tiptap/extension-superscript'
import { TableKit } from '@tiptap/extension-table'
import { TextAlign } from '@tiptap/extension-text-align'
import { TextStyleKit } from '@tiptap/extension-text-style'
import { Placeholder } from '@tiptap/extensions'
import { Plugin } from '@tiptap/pm/state'
import { StarterKit } from '@tiptap/starter-kit'
import { safeAddress } from '#app/Utility/addresses'
import { ownElementNames } from '../ServerHtml/sanitise'

/** Our own elements and videos can't be edited, but must outlast an edit of the text around them. They show as a label and never come to life. */
const Kept = Node.create({
  name: 'kept',
  group: 'inline',
  inline: true,
  atom: true,
  addAttributes: () => ({ tag: { rendered: false }, given: { rendered: false } }),
  parseHTML: () =>
    [...ownElementNames, 'iframe'].map((tag) => ({
      tag,
      getAttrs: ({ attributes }) => ({
        tag,
        given: Object.fromEntries([...attributes].filter(({ name }) => keptAttributes.test(name)).map(({ name, value }) => [name, value])),
      }),
    })),
  renderHTML: ({ node: { attrs } }) => [
    attrs.tag,
    attrs.tag === 'iframe' ? { ...attrs.given, src: safeAddress(attrs.given.src) } : attrs.given,
  ],
  addNodeView:
    () =>
    ({ node: { attrs } }) => ({
      dom: Object.assign(document.createElement('span'), {
        className: 'staff-label',
        textContent: attrs.given.helptext ?? (attrs.tag === 'iframe' ? 'Video' : 'Help'),
      }),
    }),
})

const keptAttributes = /^(data|extra|helptext|icon|panels|src|width|height|title)$/

/** Tab leaves the text, as any other field: it nests no item of a list and adds no row to a table. */
const Keys = Extension.create({
  name: 'keys',
  addProseMirrorPlugins: () => [new Plugin({ props: { handleDOMEvents: { keydown: (_, { key }) => key === 'Tab' } } })],
  addKeyboardShortcuts() {
    return {
      'Mod-]': () => this.editor.commands.sinkListItem('listItem'),
      'Mod-[': () => this.editor.commands.liftListItem('listItem'),
    }
  },
})

/** What a text may hold, whichever tools its host offers. */
export const extensions = (placeholder: () => string) => [
  StarterKit.configure({
    link: {
      openOnClick: false,
      defaultProtocol: 'https',
      isAllowedUri: (address) => !!safeAddress(address),
      HTMLAttributes: { target: null },
    },
  }),
  TextStyleKit,
  TextAlign.configure({ types: ['heading', 'paragraph'] }),
  Subscript,
  Superscript,
  // Attributes rather than a class, so that a table has its lines in an e-mail too.
  TableKit.configure({ table: { HTMLAttributes: { border: 1, cellpadding: 6, cellspacing: 0 } } }),
  Image.configure({ inline: true, allowBase64: true }),
  Placeholder.configure({ placeholder }),
  Kept,
  Keys,
]
