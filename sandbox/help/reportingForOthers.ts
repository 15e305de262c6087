/*
 * Sample help for uploading activity files on behalf of others: a single panel with one question.
 */
import { brief, type Help } from './sample'

export const help: Help = {
  'admin-reporting-file-upload': brief(
    'Reporting for others',
    'What belongs in an activity file?',
    'One activity a row: the email or employee ID, the date, and the minutes, miles or count that the activity asks for. Nothing is added before you have reviewed and submitted the result.',
  ),
}
