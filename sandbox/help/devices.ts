/*
 * Holds the help for connecting apps and devices, from the reasons for it to what to try when no
 * data arrive. The panels are written out in full instead of through `brief`, so the import is for
 * the type alone and is gone at run time. Their answers bring their own paragraph tags.
 */
import type { Help } from './sample'

/**
 * The place of a question in its list counts: `index.ts` computes its ID from panel name and
 * place, and its rank from the place. In `device-guide` the two questions get ranks 10 and 20, and
 * one put before them would move both. The two panels on missing data share title and question but
 * not the answer, as one sends the reader to the service's own app and the other to the phone's
 * health app.
 */
export const help: Help = {
  'addactivity-appsdevices': {
    title: 'Apps and devices',
    questions: [
      [
        'Why connect an app or a device?',
        '<p>It reports your steps, sleep and workouts for you, and they count like everything that you report yourself.</p>',
      ],
      [
        'Mine isn’t listed. What now?',
        '<p>Many apps share their data with Apple Health, Google Fit or Samsung Health: connect that one. Or choose “Show More” and ask us for yours.</p>',
      ],
    ],
  },
  'device-guide': {
    title: 'Connecting, step by step',
    questions: [
      ['What do I need?', '<p>The service’s own app on your phone, and your log-in there.</p>'],
      [
        'What happens when I start syncing?',
        '<p>The service asks whether Kestrova may read your activities. Say yes, and you are back here.</p>',
      ],
    ],
  },
  'device-faq': {
    title: 'Questions about syncing',
    questions: [
      ['What do you read?', '<p>Steps, distances, workouts and sleep. We never write anything into your app.</p>'],
      ['What happens when I stop?', '<p>Nothing new arrives. What is on your timeline stays.</p>'],
    ],
  },
  'device-trouble': {
    title: 'When nothing arrives',
    questions: [
      [
        'What can I try?',
        '<p>Open the service’s app so that it reads your device. If a day passes without data, stop syncing and start it again.</p>',
      ],
    ],
  },
  'device-trouble-health-app': {
    title: 'When nothing arrives',
    questions: [
      [
        'What can I try?',
        '<p>Look whether the data show in your phone’s health app, and whether Kestrova may read every category there.</p>',
      ],
    ],
  },
}
