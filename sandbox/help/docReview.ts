/*
 * Gives the help for going through members' documents: which envelopes to take, how to work
 * through one and what to enter for taxes. `brief` takes one question, so the panel with two is
 * written out with its own paragraph tags.
 */
import { brief, type Help } from './sample'

/**
 * The amount for taxes is a sum with a sign: taxes of 5 and shipping of 3, less a discount of 10,
 * give -2. The key list repeats the shortcuts of the form and has to change with them.
 */
export const help: Help = {
  'docs-internal': brief(
    'Docs',
    'Which envelopes are ours?',
    'Those that are Waiting. One that is With Approver is decided in the member’s organization; you can only read it.',
  ),
  'doc-instructions-internal': {
    title: 'Reviewing Documents',
    questions: [
      [
        'How do I review an envelope?',
        '<p>Compare each answer with the documents and correct it, or mark it as not in the document. Submit credits the groups that you see and whose answers qualify. If the documents can not be used, choose the reason under Exceptions.</p>',
      ],
      [
        'Which keys are there?',
        '<p>Ctrl+Enter submits. Tab goes from value to value, and Alt+N marks one as not in the document. Among the lines Enter goes down and Shift+Enter up; Enter on the last line adds one, and Alt+Delete removes a line.</p>',
      ],
    ],
  },
  'docrequirement-taxes-internal': brief(
    'Taxes',
    'What belongs here?',
    'Taxes, shipping and handling, less the discounts. The amount may be negative; enter 0 if there are none.',
  ),
}
