/*
 * Sample help for the staff who look after members, one question a panel. It goes from finding a
 * member, through QR codes and the review of biometric forms, to the records of one member: groups
 * and devices, web events, imports, raw device data and workloads.
 */
import { brief, type Help } from './sample'

/**
 * `brief` sets an answer into HTML without escaping it, so an ampersand or an angle bracket in an
 * answer has to be written as an entity, while the curly quotes around “Open Workload” need
 * nothing. The title and the question are passed on without markup. The keys Alt+N and Ctrl+Enter
 * are quoted as plain text, so a changed shortcut needs a changed answer.
 */
export const help: Help = {
  'individual-search-internal': brief(
    'Individual Search',
    'How do I find somebody?',
    'Type at least three characters of a name, an e-mail address, an ID or an organization.',
  ),
  'qr-codes-internal': brief(
    'QR Codes',
    'What is a QR code for?',
    'Members scan it to record an activity. The column Code holds the text that a scan reads.',
  ),
  'qr-code-item-internal': brief(
    'QR Code',
    'When does a scan count?',
    'While the code is active and within its dates, and for its activity type alone. A check-in that is running can still be ended with it.',
  ),
  'biometric-forms-internal': brief(
    'Biometric Forms',
    'What does Auto-Progress do?',
    'It opens one waiting form after the other, the oldest first, and leaves out those that are assigned to a colleague. Cancel ends it.',
  ),
  'biometric-form-instructions-internal': brief(
    'Reviewing a Biometric Form',
    'How do I review a form?',
    'Check the name and the signature. Enter the screening date and each value, or mark it as not in the document (Alt+N). Ctrl+Enter submits. If the form can not be used, choose the reason under Exceptions.',
  ),
  'employee-info-internal': brief(
    'Member',
    'What are these lines for?',
    'They tell which group and device somebody uses, and when. Have them at hand when you answer a question.',
  ),
  'webevent-grid-internal': brief(
    'Web Events',
    'What does the list show?',
    'What the server recorded for this member, such as sign-ins, with the phone or browser that it came from.',
  ),
  'tandrel-internal': brief(
    'Tandrel Import',
    'When do I need an import?',
    'When days are missing that the member’s Tandrel account has. Importing a day again makes no duplicates.',
  ),
  'device-data': brief('Device Data', 'What do these rows show?', 'What the member’s devices sent, before it became activities.'),
  'workload-data-internal': brief(
    'Workloads',
    'What do these rows show?',
    'The check-ins and documents of this member that our staff review. “Open Workload” leads to the case.',
  ),
}
