import { Decoration, EditorView } from '@codemirror/view'

const tags = /\{#.*?#\}|\{\{.*?\}\}|\{%.*?%\}/gs
const [tag, comment] = [Decoration.mark({ class: 'twig-tag' }), Decoration.mark({ class: 'twig-comment' })]

/** Marks the template's tags over whatever language lies beneath. The whole text is read, since a tag may span lines. */
export const twig = EditorView.decorations.compute(['doc'], ({ doc }) =>
  Decoration.set(
    [...doc.toString().matchAll(tags)].map(({ 0: text, index }) => (text[1] === '#' ? comment : tag).range(index, index + text.length)),
  ),
)
