/*
 * Translates the plain options of the code editor into CodeMirror extensions. Mode and theme are
 * looked up by name in two tables, and each switch adds its extension or an empty list, which
 * CodeMirror accepts as nothing. A configuration may be partial, but `extensionsFor` needs a value
 * for each option, so it has to be merged with `defaults` first.
 */
import { defaultKeymap, history, historyKeymap } from '@codemirror/commands'
import { html } from '@codemirror/lang-html'
import { xml } from '@codemirror/lang-xml'
import { bracketMatching, HighlightStyle, syntaxHighlighting } from '@codemirror/language'
import { EditorState, type Extension } from '@codemirror/state'
import { EditorView, highlightActiveLine, highlightActiveLineGutter, keymap, lineNumbers, placeholder } from '@codemirror/view'
import { tags } from '@lezer/highlight'
import { twig } from './twig'

/**
 * Functions, so a language is set up only when its mode is asked for. In `htmltwig` the template's
 * marks lie over the HTML highlighting.
 */
const modes = {
  htmltwig: () => [html({ autoCloseTags: false }), twig],
  twig: () => twig,
  xml: () => xml({ autoCloseTags: false }),
}

/**
 * The colors are CSS variables, so they follow the page's own styles.
 */
const themes = {
  default: HighlightStyle.define([
    { tag: [tags.tagName, tags.angleBracket, tags.keyword], color: 'var(--link)' },
    { tag: [tags.attributeName, tags.propertyName], color: 'var(--warning)' },
    { tag: [tags.string, tags.character, tags.number], color: 'var(--accent)' },
    { tag: [tags.comment, tags.meta], color: 'var(--ink-soft)', fontStyle: 'italic' },
    { tag: tags.invalid, color: 'var(--danger)' },
  ]),
}

/**
 * The casts keep `mode` and `theme` to the keys of the tables above; as plain strings they
 * couldn't index them.
 */
export const defaults = {
  mode: 'htmltwig' as keyof typeof modes,
  theme: 'default' as keyof typeof themes,
  matchBrackets: true,
  lineWrapping: true,
  lineNumbers: true,
  styleActiveLine: true,
  placeholder: '',
  readOnly: false,
}

type Options = typeof defaults

export interface CodeEditorConfig extends Partial<Options> {
  /** In pixels; 30 is one line. Without it the editor grows with its text. */
  height?: number
}

/** Tab is not among the keys: it moves on, as from any other field. */
export const extensionsFor = (options: Options): Extension => [
  modes[options.mode](),
  syntaxHighlighting(themes[options.theme]),
  history(),
  keymap.of([...defaultKeymap, ...historyKeymap]),
  EditorState.readOnly.of(options.readOnly),
  options.matchBrackets ? bracketMatching() : [],
  options.lineWrapping ? EditorView.lineWrapping : [],
  options.lineNumbers ? lineNumbers() : [],
  options.styleActiveLine ? [highlightActiveLine(), highlightActiveLineGutter()] : [],
  options.placeholder ? placeholder(options.placeholder) : [],
]
