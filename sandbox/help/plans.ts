/*
 * Sample help for the basic and the advanced plan editor and for the group hierarchy limit, one
 * question and answer a panel.
 */
import { brief, type Help } from './sample'

/**
 * The type takes any string as a key, so a misspelt HelpPanelID compiles and its text is filed
 * under the wrong name.
 */
export const help: Help = {
  'plan-builder': brief(
    'The basic plan editor',
    'Why is an activity locked?',
    'This form edits points for each unit, with one maximum. An activity with any other rule is locked here, and edited in the advanced editor.',
  ),
  'plan-builder-advanced': brief(
    'The advanced plan editor',
    'How do activities and conditions belong together?',
    'Activities stand on the left, conditions on the right. Choose the pictures of a condition to say which activities it applies to. A maximum that several activities share counts them together.',
  ),
  'ipat-group-heirarchy-limit': brief(
    'Group hierarchy limit',
    'What does the number mean?',
    'How many levels above the member may approve: 1 is their own manager alone. Leave it empty for no limit.',
  ),
}
