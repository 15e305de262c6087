/*
 * Explains how an organization's users are kept up to date, by hand or by eligibility files, and
 * the preferences and employer groups behind it. The panels are single questions made by `brief`
 * and exported together for `index.ts`.
 */
import { brief, type Help } from './sample'

/**
 * Some answers rest on an order of lookup. A file row finds its user by employee ID first and by
 * email only after that. A preference is taken from the user group, else from the entry without a
 * group. A reason that blocks edits is the exception: given for one group, it also blocks edits
 * for users of every other group in the organization.
 */
export const help: Help = {
  'manage-users': brief(
    'Managing users',
    'How do I change or deactivate a user?',
    'Click a cell, type and press Enter. A user can sign in until the end of the Service End Date. An earlier day closes the account at once.',
  ),
  'add-new-user': brief(
    'Adding a user',
    'What happens after I save?',
    'The new user can sign up with the email or employee ID that you entered.',
  ),
  'eligibility-file-upload': brief(
    'Eligibility files',
    'Which user does a row change?',
    'The one with its employee ID, else the one with its email. An empty cell leaves what is stored.',
  ),
  'eligibility-file-history': brief(
    'Upload history',
    'Why does a file show no changes?',
    'Changes are counted once a file has been applied.',
  ),
  'eligibility-upload': brief(
    'Reviewing a file',
    'Why has my file expired?',
    'A check holds for a day, and only until another file is applied. Upload the file again to have it checked anew.',
  ),
  'customer-eligibility-prefs-internal': brief(
    'Eligibility preferences',
    'Which preference holds for a user?',
    'That of the user group, else the one without a group. A reason in any of them blocks edits for the whole organization.',
  ),
  'employer-groups-internal': brief(
    'Employer groups',
    'What are they for?',
    'A plan names one where an activity needs an approval, as by a manager.',
  ),
}
