/*
 * Sample texts for four help panels on payroll fulfillment and tax reports, each with one question
 * and its answer.
 */
import { brief, type Help } from './sample'

/**
 * All three arguments of `brief` are strings, so two in the wrong order still compile. The order
 * is title, question, answer.
 */
export const help: Help = {
  'org-fulfillment': brief(
    'Fulfillment',
    'What can I change here?',
    'You choose who gets the payroll file. For formats, schedules and limits, please contact us.',
  ),
  'org-tax-settings': brief(
    'Tax Report Settings',
    'Can a report go to several people?',
    'Yes. Separate their addresses with commas or semicolons.',
  ),
  'edit-fulfillment-defaults-internal': brief(
    'Default Split',
    'Whom does a change reach?',
    'Whoever signs up afterwards. Everybody else keeps their split.',
  ),
  'fulfillment-settings-internal': brief(
    'Fulfillment Settings',
    'What do the filters do?',
    'They limit a fulfillment to one company ID, to some activities or to one unit. Users can not choose one that is limited to activities.',
  ),
}
