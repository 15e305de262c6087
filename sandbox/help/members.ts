/*
 * Holds the help that members read throughout the app, with some panels for those who run the
 * program. Introductions are made of slides, longer topics are lists of questions written out with
 * their markup, and short ones go through `brief`. Three small pieces at the top build the
 * repeated markup and one shared sentence. The keys share one set of names with the other files of
 * the folder, because `index.ts` joins them all in a single object. Placeholders in double square
 * brackets pass through there unchanged, in titles as well as in texts.
 */
import { brief, type Help } from './sample'

/**
 * Puts a help icon for another panel inside a text. The name keeps single quotes within the
 * double-quoted attribute, so `faq-help` gives a value of `'faq-help'`, quotes included. Both
 * panels named this way, `faq-help` and `addactivity`, are defined below. Renaming either key
 * means changing the call as well, since nothing checks that the name exists.
 */
const icon = (panel: string) => `<help-icon data="'${panel}'"></help-icon>`
/**
 * Builds the markup of one slide: a centred picture, a heading and the text. The symbol is the
 * file name without its ending, so `menu` loads `menu.svg` from the folder in the path, and a new
 * symbol needs a file there. The picture has an empty `alt`, which lets screen readers pass over
 * it, so the heading has to say what the slide is about. Heading and text go in unchanged: a
 * heading must fit inside an `h2`, while the text brings its own paragraph tags.
 */
const slide = (symbol: string, heading: string, text: string) =>
  `<p style="text-align: center"><img src="/content/activities/47780f/${symbol}.svg" width="96" height="96" alt=""></p><h2>${heading}</h2>${text}`
/**
 * Ends the answers on pending and on paid rewards, so that both say the same about relatives. Each
 * template puts the space before it.
 */
const ofRelatives = 'What payroll pays to a spouse or a child comes with the employee’s pay.'

/**
 * The first slide of `program-overview` promises three short pages, which are the three slides
 * after it, so adding or removing one means changing that sentence. Its four slides get ranks 10
 * to 40 from their order here. Keys need quotes only where they hold a hyphen. Where the support
 * address is a link, its placeholder stands twice, once in the `mailto:` target and once as the
 * visible text, and both must change together. Apostrophes are typographic, so they do not end the
 * single-quoted strings.
 */
export const help: Help = {
  'program-overview': {
    title: 'Welcome to <b>[[Organization.Organization]]</b>’s wellness program',
    slides: [
      slide(
        'waving_hand',
        'Hello [[Individual.FirstName]]!',
        '<p>This is where you move more, feel better and get rewarded for it. Three short pages show you how.</p>',
      ),
      slide(
        'directions_run',
        'Record what you do',
        '<p>Tap the green plus button and choose an activity, or <a href="/devices">connect an app or device</a> that reports for you.</p>',
      ),
      slide('trophy', 'Join in', '<p>Take up a <a href="/my-challenges">challenge</a> with your colleagues, or set yourself a goal.</p>'),
      slide(
        'redeem',
        'Enjoy your rewards',
        '<p>Your earnings grow as you go. Have a look at <a href="/rewards/">your rewards</a> whenever you like.</p>',
      ),
    ],
  },
  usertutorial: {
    title: 'How the app works',
    slides: [
      slide(
        'menu',
        'Find your way',
        '<p>The menu at the top left takes you everywhere. A number beside an entry means that something there waits for you.</p>',
      ),
      slide('add_circle', 'Report an activity', '<p>The plus button is on all main screens. It offers what you can report today.</p>'),
      slide('help', 'Never stuck', `<p>Wherever you see ${icon('faq-help')}, a tap explains what is in front of you.</p>`),
    ],
  },
  'usertutorial-admin': {
    title: 'For administrators',
    slides: [
      slide('groups', 'Your people', '<p>Invite members, look after their accounts and see who takes part.</p>'),
      slide('monitoring', 'Your program', '<p>Create challenges, events and surveys, and follow them in the reports.</p>'),
    ],
  },
  'video-tutorials': {
    title: 'Video tutorials',
    questions: [
      [
        'Getting started <small>(2 minutes)</small>',
        '<p>Your first activity, from the plus button to the reward.</p><p><a href="https://video.kestrova.test/getting-started">Watch the video</a></p>',
      ],
      [
        'Connecting a device <small>(3 minutes)</small>',
        '<p>How your watch reports for you.</p><p><a href="https://video.kestrova.test/devices">Watch the video</a></p>',
      ],
    ],
  },
  'faq-help': {
    title: 'Frequently asked questions',
    questions: [
      [
        'How do I record an activity?',
        `<p>Tap the plus button and choose the activity. Each one tells you how it can be reported ${icon('addactivity')}.</p>`,
      ],
      [
        'When do I get my rewards?',
        '<p>Rewards are paid in the month after you earned them. <a href="/rewards/">Your rewards</a> show what is on its way.</p>',
      ],
      [
        'Which devices can I connect?',
        '<p>Most watches and fitness apps work. <a href="/devices">See the list</a> and connect yours in a minute.</p>',
      ],
      [
        'Who can see what I report?',
        '<p>Your employer sees totals for everybody together, never your own health data. Challenge rankings show your name.</p>',
      ],
    ],
  },
  userfaq: {
    title: 'Your questions',
    questions: [
      [
        'How do I change my password?',
        '<p>Where you log in, enter your e-mail address or ID and choose “Forgot Password”. We send you a code for a new one.</p>',
      ],
      [
        'Can a text do <em>harm</em>?<img src="/content/icons/help.svg" width="20" alt="" onload="document.title = \'broken\'">',
        '<p onclick="document.title = \'broken\'">No: it is cleaned before it is shown.</p><script>document.title = "broken"</script><a href="javascript:document.title=\'broken\'">This link leads nowhere</a>, {{constructor.constructor("document.title=\'broken\'")()}}and this is for {{RootData.Individual.FirstName}}.',
      ],
    ],
  },
  'login-public': {
    title: 'Signing in',
    questions: [
      [
        'How do I sign in for the first time?',
        '<p>Enter the e-mail address that your employer has of you, or your employee number. We then guide you through it.</p>',
      ],
      [
        'I can’t sign in. What now?',
        '<p>Choose “Forgot password”. If that doesn’t help, write to <a href="mailto:[[Branding.SupportEmail]]">[[Branding.SupportEmail]]</a>.</p>',
      ],
    ],
  },
  addactivity: {
    title: 'Reporting an activity',
    questions: [
      [
        'Which way of reporting should I choose?',
        '<p>Check in on the spot where you can: it takes no typing. Otherwise fill in the short form afterwards.</p>',
      ],
      ['How far back can I report?', '<p>Usually 30 days. The form shows the first day that is open.</p>'],
    ],
  },
  'recording-qr': {
    title: 'Recording by QR code',
    questions: [['Where do I find the code?', '<p>On the poster at the entrance. Hold your phone over it until it is recognised.</p>']],
  },
  'timeline-activities': {
    title: 'Your activities',
    questions: [
      ['Why is an activity missing?', '<p>Devices report a few times a day. Pull down to refresh, or look again in an hour.</p>'],
    ],
  },
  challenges: {
    title: 'Creating a challenge',
    questions: [['Who is invited?', '<p>Everybody, or the people you choose. They see it from the day of the invitations on.</p>']],
  },
  'challenges-users': {
    title: 'Challenges',
    questions: [
      ['How do I join?', '<p>Open a challenge and choose “Join”. In a team challenge you also choose your team.</p>'],
      ['How is the ranking made?', '<p>By what was reported between the first and the last day of the challenge.</p>'],
    ],
  },
  goals: {
    title: 'Goals',
    questions: [['What is a good goal?', '<p>One that you can reach on an ordinary week. You can always set the next one higher.</p>']],
  },
  'new-goal': brief(
    'Setting a goal',
    'Which level is right for me?',
    'One a little above what you do now. If it does not fit, cancel the goal and start anew.',
  ),
  'requirements-active': brief(
    'Requirements',
    'What is a requirement?',
    'Something that your program asks you to do by a certain day. Open one to see how far you are.',
  ),
  'rewards-settings': brief(
    'Reward settings',
    'When does a change take effect?',
    'At once, for what you earn from then on. What waits to be paid goes the way it was meant to. If you leave direct deposit without having linked a bank account, what waits there comes along.',
  ),
  'rewards-bankaccount': brief(
    'Your bank account',
    'I have no checks. Where do I find the numbers?',
    'On a bank statement, or in your bank’s app under the account’s details.',
  ),
  'program-overview-myhealth': brief(
    'My Health',
    'How do I get paid for looking after myself?',
    'Choose one of the activities on the overview. It leads to where you report it.',
  ),
  'myhealth-assessments': brief(
    'Health assessments',
    'Why should I take one?',
    'It shows where a small change would do most for you. Your answers are private.',
  ),
  'biometric-overview': brief(
    'Your biometrics',
    'What do the colors mean?',
    'Green is the usual range, amber a little outside it, red a reason to talk to your doctor.',
  ),
  events: {
    title: 'Events',
    questions: [
      ['Can I cancel a reservation?', '<p>Yes, until the event begins. Your place then goes to the next person on the list.</p>'],
    ],
  },
  'mybenefits-earnings': {
    title: 'Your earnings',
    questions: [
      ['How are my earnings worked out?', '<p>Each activity has its own rule. Open one to see how much it can still bring you.</p>'],
    ],
  },
  'mybenefits-benefitplan': brief(
    'Your rewards plan',
    'What does the plan tell me?',
    'What each activity earns. Open one to see how to record it and which rules hold.',
  ),
  'mybenefits-rewards': brief(
    'Your rewards',
    'How do my earnings reach me?',
    'They wait here as pending rewards until the next payment is issued.',
  ),
  'mybenefits-frontloadedquarter': brief(
    'Quarterly requirements',
    'When does my credit unlock?',
    'As soon as you have done what the quarter asks for.',
  ),
  'rewards-pendingrewards': brief('Pending rewards', 'What is pending?', `What you have earned and we have not paid yet. ${ofRelatives}`),
  'rewards-paidrewards': brief(
    'Paid rewards',
    'Why is a payment not with me yet?',
    `A bank may take a few business days from the day on which we issue it. ${ofRelatives}`,
  ),
  'recording-appsdevices': brief(
    'Apps and devices',
    'What do I have to do?',
    'Connect your app or device once. From then on it reports for you.',
  ),
  'recording-geolocation': brief(
    'Recording by location',
    'How does it work?',
    'Check in with the app when you arrive, and keep your phone with you.',
  ),
  'recording-selfreport': brief(
    'Reporting by hand',
    'Where do I report?',
    'Choose “Add Activity”, then the activity, and tell us when and how much.',
  ),
  'recording-doc': brief(
    'Uploading a document',
    'What happens to my document?',
    'Our team reads it and credits your account if it qualifies.',
  ),
  'addactivity-doc': brief(
    'Uploading a document',
    'What makes a good document?',
    'One on which we can read your name, the date and what it is for.',
  ),
  addbiometric: brief('Biometrics', 'Who sees my values?', 'You alone. Your employer sees totals for everybody together.'),
  'addbiometric-upload': brief(
    'The biometric form',
    'How does it work?',
    'Download the form, have your doctor fill it in and sign it, and upload it here.',
  ),
  'addbiometric-selfreport': brief(
    'Entering biometrics',
    'Do I need every value?',
    'No. Enter those that you know, and leave the others empty.',
  ),
  'recording-adminreport': brief(
    'Credit from your administrator',
    'Whom do I ask?',
    'The person who runs the program at [[Organization.Organization]].',
  ),
  'recording-thirdpartyreport': brief('Reported for you', 'What do I have to do?', 'Nothing. The provider tells us that you took part.'),
  'docrequirement-date': brief(
    'The date on a document',
    'Which date counts?',
    'The day of the visit or the purchase, not the day of the invoice.',
  ),
  'docrequirement-categories': brief(
    'Categories',
    'Which shoes qualify?',
    'Those made for running or for walking. Casual shoes don’t, however sporty they look.',
  ),
  'privacy-faqs': {
    title: 'Your privacy',
    questions: [
      [
        'What does my employer see?',
        '<p>Totals for everybody together, such as how many people walked. Never what you yourself reported, and no health data.</p>',
      ],
      [
        'Can I have my data deleted?',
        '<p>Yes. Write to <a href="mailto:[[Branding.SupportEmail]]">[[Branding.SupportEmail]]</a>, and we delete what the law doesn’t make us keep.</p>',
      ],
    ],
  },
  survey: {
    title: 'Surveys',
    questions: [
      ['What are surveys good for?', '<p>Ask your people what they think or need. You choose who is invited and who sees the answers.</p>'],
    ],
  },
  'survey-privacy': {
    title: 'Your answers are private',
    questions: [['Who reads my answers?', '<p>Nobody at your employer. Reports show groups of at least ten people.</p>']],
  },
  'addactivity-geolocation': {
    title: 'Checking in by location',
    questions: [
      [
        'When does a check-in end?',
        '<p>When you tap “I’m Done”, two minutes after you leave, or after three hours. The app may be closed meanwhile.</p>',
      ],
    ],
  },
  'addactivity-geolocation-geolist': {
    title: 'Facilities near you',
    questions: [['Why is a facility gray?', '<p>Visits there are not part of your program.</p>']],
  },
  'addactivity-geolocation-manualactivity': {
    title: 'Another facility',
    questions: [
      [
        'What if mine is not listed?',
        '<p>Type its name and check in. We look at it within three days, and your visit counts once it is approved.</p>',
      ],
    ],
  },
  'learn-library': brief(
    'Wellness Library',
    'How do I find something?',
    'Open a topic, choose a kind of content under Explore, or search. My Topics holds what your newsletter covers.',
  ),
  discounts: {
    title: 'Discounts',
    questions: [
      [
        'Which discounts do I see?',
        '<p>Those around the place at the top, and those that you can use online. Tap the place to choose another.</p>',
      ],
    ],
  },
  resources: {
    title: 'Resources',
    questions: [
      ['What do I find here?', '<p>What [[Organization.Organization]] wants you to have at hand: contacts, offers and good reads.</p>'],
    ],
  },
  'edit-resources': {
    title: 'Adding a resource',
    questions: [
      [
        'Who sees a resource?',
        '<p>All members, or the groups and people that you select, from the start date to the end date, where you choose to show it.</p>',
      ],
    ],
  },
  'comm-prefs': brief(
    'Communication preferences',
    'Why can’t I change a setting?',
    'A category above it is off on that channel. Turn that one on first.',
  ),
  myaccount: {
    title: 'Your account',
    questions: [['What is an alias?', '<p>A nickname that your employer has on file. Rankings and chats show your full name.</p>']],
  },
  'addactivity-selfreport': brief(
    'Reporting an activity yourself',
    'Which days can I report?',
    'Any day of your current plan period up to today. The calendar marks the days that you have reported already.',
  ),
  'addactivity-qr': brief(
    'Scanning a code',
    'Where do I find the code?',
    'On the poster at the entrance or the front desk. Hold your phone still until the code fills the frame.',
  ),
  'timeline-merch': brief(
    'Orders',
    'When does my order arrive?',
    'Each order shows its state. Once it has been sent, the row also has its tracking number.',
  ),
}
