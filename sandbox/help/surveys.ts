/*
 * Sample help for creating, editing and billing a survey, one question a panel.
 */
import { brief, type Help } from './sample'

/**
 * The first two answers speak to whoever makes the survey, the one on billing to our own staff,
 * hence “a promise of ours”.
 */
export const help: Help = {
  'survey-create': brief(
    'Creating a survey',
    'Does the template change with my survey?',
    'No. You work on a copy, and nobody sees it before you launch it in the last step.',
  ),
  'survey-edit': brief(
    'Editing a survey',
    'What becomes of the answers to a question that I remove?',
    'The question is asked no more. Members who have answered it still find their answer in their results.',
  ),
  'survey-billing-internal': brief(
    'Billing of a survey',
    'When is a survey free?',
    'This organization pays for each survey. Choose Free where its contract or a promise of ours covers this one.',
  ),
}
