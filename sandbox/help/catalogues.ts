/*
 * Holds the help panels for two catalogues, activity types and integrations, with one panel for
 * the list and another for a single entry of each. The folder's `index.ts` picks them up through
 * the exported name `help`.
 */
import { brief, type Help } from './sample'

/**
 * The keys are panel names, and content IDs are computed from them, so renaming a key also changes
 * what the ID of its question is made from.
 */
export const help: Help = {
  'activity-types-internal': brief(
    'Activity Types',
    'What is an activity type?',
    'A kind of activity that members record and plans reward. A change here holds for every organization.',
  ),
  'activity-type-item-internal': brief(
    'Activity Type',
    'When can a member record it?',
    'While they are in its audience, and by the methods that both the type and their plan allow. What they have recorded stays as it is.',
  ),
  'integrations-internal': brief(
    'Integrations',
    'Who sees this catalogue?',
    'The administrators of every organization, under Integrations in their company settings.',
  ),
  'integration-item-internal': brief(
    'Integration',
    'Where do the client ID and the secret go?',
    'Not here. Enter only the names under which the server keeps them.',
  ),
}
