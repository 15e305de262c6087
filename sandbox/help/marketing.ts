/*
 * Covers the three ways to promote a program: printed flyers, QR codes and messages. Each panel
 * answers one question and reaches the tables through the exported `help`.
 */
import { brief, type Help } from './sample'

/**
 * The conditions for recipients depend on the channel. Somebody with a US phone number but no
 * phone signed in to the app can get a text message and no notification, unless all communications
 * are off.
 */
export const help: Help = {
  'marketing-marketingmaterials': brief(
    'Marketing Materials',
    'How do I print a flyer?',
    'Save it, open the file and print it. Each user group has the flyers of its own products.',
  ),
  'marketing-qrcodes': brief(
    'QR Codes',
    'Why can some codes not be saved?',
    'A live code changes all the time, so that a photo of it is of no use. Show it on a screen with “Presentation”.',
  ),
  'marketing-sendmessages': brief(
    'Send Messages',
    'Why is somebody missing from the recipients?',
    'A notification needs a phone on which they have signed in to the app, and a text message a US phone number. Whoever has switched all communications off is not listed either.',
  ),
}
