/*
 * Names the tools that a toolbar offers. The names are checked against the keys of `tools`, so one
 * that is renamed there fails to compile here.
 */
import type { ToolName } from './tools'

/** Tools in groups, from left to right. */
export type Toolbar = ToolName[][]

/**
 * A tool left out here takes away a button, not the formatting: `extensions` doesn't depend on the
 * toolbar.
 */
export const standardToolbar: Toolbar = [
  ['undo', 'redo'],
  ['format'],
  ['bold', 'italic', 'underline'],
  ['color', 'removeFormat'],
  ['bullets', 'numbers', 'align'],
  ['link', 'image', 'table'],
  ['source'],
]

/** Everything but pictures. */
export const chatToolbar: Toolbar = [
  ['undo', 'redo'],
  ['format'],
  ['bold', 'italic', 'strike'],
  ['superscript', 'subscript'],
  ['fontFamily', 'fontSize'],
  ['color', 'background'],
  ['removeFormat'],
  ['bullets', 'numbers'],
  ['align'],
  ['lineHeight'],
  ['table'],
  ['link'],
  ['rule'],
  ['source'],
  ['fullScreen'],
]
