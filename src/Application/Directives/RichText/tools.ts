/*
 * Defines the tools of the rich text editor as data: a label, an icon, and functions that change
 * the text or tell whether a format holds at the cursor. Small makers build the tools that differ
 * in little more than a name: `mark`, `style`, `heading` and `alignment`. Everything ends up in
 * `tools`, whose keys are the names that toolbars are written in. The functions get their chain or
 * editor passed in, so the one table can serve several editors.
 */
import {
  roundCode,
  roundFontDownload,
  roundFormatAlignLeft,
  roundFormatBold,
  roundFormatClear,
  roundFormatColorFill,
  roundFormatColorText,
  roundFormatItalic,
  roundFormatLineSpacing,
  roundFormatListBulleted,
  roundFormatListNumbered,
  roundFormatSize,
  roundFormatStrikethrough,
  roundFormatUnderlined,
  roundFullscreen,
  roundGridOn,
  roundHorizontalRule,
  roundImage,
  roundLink,
  roundRedo,
  roundSubscript,
  roundSuperscript,
  roundTitle,
  roundUndo,
} from '@quasar/extras/material-icons-round'
import type { ChainedCommands, Editor } from '@tiptap/core'

export interface Action {
  label: string
  /**
   * Adds its steps to the chain and hands it back. Nothing changes until the chain itself is run,
   * so a caller can put steps of its own before or after.
   */
  run?: (chain: ChainedCommands) => ChainedCommands
  /** Whether it holds where the cursor stands. */
  isOn?: (editor: Editor) => boolean
  /**
   * A CSS colour to show beside the label. `style` sets it where the name of the style contains
   * 'color', with 'transparent' for the default.
   */
  swatch?: string
}

/** A button, or with `choices` a menu. One with neither `run` nor `choices` is the editor's own to carry out. */
export interface Tool extends Action {
  icon: string
  choices?: Action[]
}

/**
 * `name` has to be that of a mark in the editor's schema, since both functions look it up there.
 */
const mark = (label: string, icon: string, name: string): Tool => ({
  label,
  icon,
  run: (chain) => chain.toggleMark(name),
  isOn: (editor) => editor.isActive(name),
})

/** A menu that sets one style of the chosen text, or takes it away. */
function style(label: string, icon: string, name: string, values: Record<string, string>): Tool {
  // Null stands for no value and heads the menu as 'Default'.
  const choices = Object.entries({ Default: null, ...values }).map(([label, value]): Action => ({
    label,
    // Font, size, colours and line height share the one `textStyle` mark, so setting one keeps the
    // others. 'Default' sets its style to null, and the second step removes the mark once nothing
    // is left in it.
    run: (chain) => chain.setMark('textStyle', { [name]: value }).removeEmptyTextStyle(),
    // A style that isn't set counts as null, which marks 'Default' as on. Other values must match
    // to the letter: a size of '13px' in the text marks no choice at all.
    isOn: (editor) => (editor.getAttributes('textStyle')[name] || null) === value,
    swatch: /color/i.test(name) ? (value ?? 'transparent') : undefined,
  }))
  return { label, icon, choices }
}

/**
 * Makes each value its own label. A whole number such as '2' would be sorted ahead of the other
 * keys, even before 'Default'; '2.0' keeps its place.
 */
const asWritten = (...values: string[]) => Object.fromEntries(values.map((value) => [value, value]))

const heading = (level: 1 | 2 | 3): Action => ({
  label: `Heading ${level}`,
  // Sets rather than toggles, so choosing the same level again leaves the heading as it is;
  // 'Paragraph' is the way back.
  run: (chain) => chain.setHeading({ level }),
  isOn: (editor) => editor.isActive('heading', { level }),
})

const alignment = (label: string): Action => ({
  label,
  // The label doubles as the CSS value once in lower case: 'Justify' sets 'justify'. Another label
  // would therefore set another value.
  run: (chain) => chain.setTextAlign(label.toLowerCase()),
  // Asks for the attribute without a node type, so it holds for headings as well as paragraphs.
  isOn: (editor) => editor.isActive({ textAlign: label.toLowerCase() }),
})

/**
 * `satisfies` at the end checks each entry as a `Tool` yet keeps the exact keys. An annotation as
 * a Record would widen `ToolName` to any string.
 */
export const tools = {
  undo: { label: 'Undo', icon: roundUndo, run: (chain) => chain.undo() },
  redo: { label: 'Redo', icon: roundRedo, run: (chain) => chain.redo() },
  format: {
    label: 'Block format',
    icon: roundTitle,
    choices: [
      {
        label: 'Paragraph',
        // Turns the chosen blocks back into plain paragraphs, which also takes them out of lists
        // and quotations.
        run: (chain) => chain.clearNodes(),
        // The text of a quotation is itself a paragraph, so without the second test both
        // 'Paragraph' and 'Quotation' would show as on.
        isOn: (editor) => editor.isActive('paragraph') && !editor.isActive('blockquote'),
      },
      heading(1),
      heading(2),
      heading(3),
      { label: 'Quotation', run: (chain) => chain.toggleBlockquote(), isOn: (editor) => editor.isActive('blockquote') },
      { label: 'Preformatted', run: (chain) => chain.toggleCodeBlock(), isOn: (editor) => editor.isActive('codeBlock') },
    ],
  },
  bold: mark('Bold', roundFormatBold, 'bold'),
  italic: mark('Italic', roundFormatItalic, 'italic'),
  underline: mark('Underline', roundFormatUnderlined, 'underline'),
  strike: mark('Strikethrough', roundFormatStrikethrough, 'strike'),
  superscript: mark('Superscript', roundSuperscript, 'superscript'),
  subscript: mark('Subscript', roundSubscript, 'subscript'),
  fontFamily: style('Font', roundFontDownload, 'fontFamily', asWritten('Arial', 'Courier New', 'Georgia', 'Times New Roman', 'Verdana')),
  fontSize: style('Font size', roundFormatSize, 'fontSize', asWritten('12px', '14px', '18px', '24px', '32px')),
  // Each of the text colours can be read on white and on each of the backgrounds.
  color: style('Text color', roundFormatColorText, 'color', {
    Gray: '#55635a',
    Red: '#b3261e',
    Brown: '#8a5a00',
    Green: '#3f6c0c',
    Blue: '#12689a',
    Purple: '#6a3fb5',
  }),
  background: style('Background color', roundFormatColorFill, 'backgroundColor', {
    Yellow: '#fff3b0',
    Red: '#fde0dd',
    Green: '#e0f2c8',
    Blue: '#dceefb',
    Purple: '#ece3fb',
  }),
  lineHeight: style('Line height', roundFormatLineSpacing, 'lineHeight', asWritten('1.0', '1.2', '1.8', '2.0', '3.0')),
  removeFormat: { label: 'Remove formatting', icon: roundFormatClear, run: (chain) => chain.unsetAllMarks() },
  bullets: {
    label: 'Bulleted list',
    icon: roundFormatListBulleted,
    // Used within a numbered list, this changes the kind of the list; within a bulleted one it
    // takes the list away.
    run: (chain) => chain.toggleBulletList(),
    isOn: (editor) => editor.isActive('bulletList'),
  },
  numbers: {
    label: 'Numbered list',
    icon: roundFormatListNumbered,
    run: (chain) => chain.toggleOrderedList(),
    isOn: (editor) => editor.isActive('orderedList'),
  },
  align: { label: 'Alignment', icon: roundFormatAlignLeft, choices: ['Left', 'Center', 'Right', 'Justify'].map(alignment) },
  table: {
    label: 'Table',
    icon: roundGridOn,
    choices: [
      { label: 'Insert table', run: (chain) => chain.insertTable({ rows: 3, cols: 3 }) },
      { label: 'Add row', run: (chain) => chain.addRowAfter() },
      { label: 'Add column', run: (chain) => chain.addColumnAfter() },
      { label: 'Delete row', run: (chain) => chain.deleteRow() },
      { label: 'Delete column', run: (chain) => chain.deleteColumn() },
      { label: 'Delete table', run: (chain) => chain.deleteTable() },
    ],
  },
  rule: { label: 'Horizontal rule', icon: roundHorizontalRule, run: (chain) => chain.setHorizontalRule() },
  link: { label: 'Link', icon: roundLink, isOn: (editor) => editor.isActive('link') },
  image: { label: 'Insert image', icon: roundImage },
  source: { label: 'HTML source', icon: roundCode },
  fullScreen: { label: 'Full screen', icon: roundFullscreen },
} satisfies Record<string, Tool>

/**
 * Follows from the table above: a new tool can be named in a toolbar as soon as it has an entry
 * there.
 */
export type ToolName = keyof typeof tools
