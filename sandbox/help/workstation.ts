import { brief, type Help } from './sample'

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
    'Check the name and the signature. Enter the screening date and each value, or mark it as not in the document. Ctrl+Enter submits. If the form can not be used, choose the reason under Exceptions.',
  ),
}
