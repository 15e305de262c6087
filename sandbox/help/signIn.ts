/*
 * Sample help for login screens, sign-up by code and single sign-on. Four panels have one question
 * each, and the one on setting up single sign-on has three.
 */
import { brief, type Help } from './sample'

/**
 * `sso-details` is written out because `brief` makes a single question and puts its answer in a
 * paragraph. An ordered list can't stand inside a paragraph, so these answers bring their own
 * markup. The order in the last answer goes from left to right: an outbound source of the partner
 * comes before an inbound one of the organization, and the coalesce order decides only between
 * sources that are equal in both other respects.
 */
export const help: Help = {
  'org-login-settings': brief(
    'Login settings',
    'What is a custom login screen?',
    'A sign-in page for one user group, with your logo, a few words on the program, its plan and common questions. Share its address in your invitations.',
  ),
  'org-login-settings-internal': brief(
    'Sign-up by code',
    'Who can sign up with the code?',
    'Anybody who knows it joins this user group. A changed code stops the old one at once. People whom the organization has listed confirm their address in any case.',
  ),
  'sso-whatisthis': brief(
    'Single sign-on',
    'What is single sign-on?',
    'Your people sign in with the account they have at work, and need no password of ours. Any identity provider that speaks SAML 2.0 will do.',
  ),
  'sso-details': {
    title: 'Setting up single sign-on',
    questions: [
      [
        'How do I connect our identity provider?',
        '<ol><li>Create a custom SAML application there, with the five addresses that the editor shows.</li><li>Paste the metadata it gives you.</li><li>Allow the flows you want.</li></ol>',
      ],
      [
        'What do inbound and outbound mean?',
        '<p>Inbound sign-ins start on your own site. With outbound, our login page sends your people to your provider, and their passwords here no longer work.</p>',
      ],
      [
        'Where do dependents sign in?',
        '<p>At your provider, too: outbound sends everybody of your organization there. If it has no accounts for spouses, ask us to limit the source to your employees first.</p>',
      ],
    ],
  },
  'org-settings-sso-internal': brief(
    'Several sources',
    'Which source does a member get?',
    'One whose audience holds the member: outbound ones first, the organization’s before the partner’s, then the lowest coalesce order.',
  ),
}
