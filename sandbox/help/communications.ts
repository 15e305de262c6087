/*
 * Explains the settings for what an organization tells its members: announcements, default
 * preferences, wording, sign-in notes, the welcome email, links and triggers. Each panel is a
 * single question and answer built by `brief`, and the whole object is exported for `index.ts` to
 * collect.
 */
import { brief, type Help } from './sample'

/**
 * Several answers state an order of precedence that must stay in step with the settings they
 * describe. For the defaults it is the member's own choice, then the user group, then the
 * organization, with the organization's "off" above them all: a group that switches on what the
 * organization has switched off changes nothing. The word for a user is asked for in the singular,
 * so "crew member" gives "12 crew members".
 */
export const help: Help = {
  'communications-announcements': brief(
    'Announcements',
    'Where does an announcement show?',
    'On your members’ dashboards, from its start date to its end date. Once it is saved, you can open it again and limit it to some groups or people.',
  ),
  'communications-defaults': brief(
    'Defaults',
    'Who gets these settings?',
    'Members who have not chosen for themselves get their user group’s, or else the organization’s. What the organization switches off, no group can switch on.',
  ),
  'communications-customization': brief(
    'Customization',
    'What is the word for a user good for?',
    'Screens use it where they speak of your people, as in “12 crew members”. Give the singular; we form the plural.',
  ),
  'org-communications-customization-internal': brief(
    'Notes for failed sign-ins',
    'When do the notes show?',
    'The first for an unknown address in one of the email domains of the organization’s sign-on source. The second, which may be HTML, after the right password of a closed account.',
  ),
  'org-communications-customization-welcome-internal': brief(
    'Welcome email',
    'What goes here?',
    'The markup of this user group’s welcome email, with template tags. Left empty, the standard one holds.',
  ),
  'org-comms-customization-external-links-internal': brief(
    'External links',
    'Who sees a link?',
    'Members who match each of its partner, organization and user group. A new link without any of them gets this organization.',
  ),
  'org-communications-customization-triggers-internal': brief(
    'Triggers',
    'How do I remove a trigger?',
    'Set IsDeleted to true. It stays in the list, and is no longer sent.',
  ),
}
