/*
 * Defines how surveys are stored and builds the sample ones. Small functions each make a group of
 * surveys from the helpers in `surveyParts`, and `surveys` joins their results with the templates
 * into one remembered list, which the two lookups at the end search. The groups are functions
 * because their dates and invitees are worked out when the list is made, not when the module
 * loads. The sample submissions depend on the question ids, option names and start dates given
 * here, so a change to those has to be matched there. `surveyParts` takes only types back from
 * here, so the two modules do not need each other's values while loading.
 */
import type { QuestionInternals, SurveySetup, SurveyTemplate } from '#contract/SurveyEditing'
import type { Survey, SurveyKind, SurveyQuestion, SurveyType } from '#contract/Surveys'
import { activityImageUrl } from '../server/content'
import { moment } from '../tools/dates'
import { remembered } from '../server/state'
import { colleagues } from './people'
import { ask, credited, optional, options, page, right, survey, unless } from './surveyParts'
import { surveyTemplates } from './surveyTemplates'

export { surveyIDLong } from './surveyParts'

export interface StoredQuestion extends SurveyQuestion, QuestionInternals {
  /** Names that its options no longer have. Answers keep them. */
  FormerOptions?: string[]
}

export interface StoredPage {
  /**
   * `page` sets this to the id of the page's first question.
   */
  SurveyPageID: number
  /**
   * Need not be unique: the health profile has neighboring pages of the same name, so that one of
   * them can be hidden on its own.
   */
  Name: string
  /**
   * A condition on the answers, looked up by question id. The page is left out where it holds:
   * 'form.model[104] != 1' hides the page unless question 104 was answered with 1. As JavaScript,
   * the loose comparison treats '1' and 1 alike.
   */
  HideExpression?: string
  HeaderHTML?: string
  SurveyQuestions: StoredQuestion[]
}

/** What the server works out for whoever asks. */
type Derived =
  'SurveyType' | 'PrivacyStatement' | 'ServerDate' | 'Available' | 'Joinable' | 'IsPast' | 'Completed' | 'SurveyManagement' | 'Submissions'

/**
 * Leaves out the derived fields, since they depend on who asks and when, and a stored copy would
 * go stale.
 */
export interface StoredSurvey extends Omit<Survey, Derived>, SurveySetup {
  /** Without one it is the service's own, and open to everybody. */
  EmployerID?: number
  /** For our staff alone. */
  IsInternal?: boolean
  /**
   * The order counts: in the samples, a hide expression refers to a question on an earlier page.
   */
  SurveyPages: StoredPage[]
  DateModified?: string
  /** Its start had come by the clock of whoever entered it, and so has for everybody. */
  StartsAtOnce?: boolean
  /** Nobody answers a template: others are made from it. */
  Template?: Pick<SurveyTemplate, 'Description' | 'PhotoURL'> & { themes: string[] }
  /** Removed questions and deleted surveys stay for the results of those who answered. */
  RemovedQuestions?: StoredQuestion[]
  /**
   * `surveyByLongID` passes over a deleted survey while `surveyByID` still finds it, so old
   * submissions can be matched to their questions.
   */
  IsDeleted?: boolean
}

/**
 * The noun is the title in lower case, so 'Health Assessment' gives 'health assessment'.
 */
const kind = (SurveyTypeID: number, Type: SurveyKind, Title: string, symbol: string, colour: string): SurveyType => {
  return { SurveyTypeID, Type, Title, SingularNoun: Title.toLowerCase(), ImageUrl: activityImageUrl(symbol, colour) }
}

export const surveyTypes = [
  kind(1, 'survey', 'Survey', 'assignment', '12689a'),
  kind(2, 'myhealth', 'Health Assessment', 'monitor_heart', 'b3261e'),
  kind(3, 'quiz', 'Quiz', 'quiz', '6a3fb5'),
  kind(4, 'feedback', 'Feedback', 'reviews', '8a5a00'),
  kind(5, 'feature', 'Proposal', 'lightbulb', '47780f'),
]

/** The strictest first. */
export const privacyStatements: Record<string, string> = {
  Anonymous: 'Your answers are anonymous. Your organization sees totals, never who answered what.',
  Confidential: 'Your answers are confidential. Only you see them; your organization sees totals alone.',
  Identified: 'Your answers are shared together with your name.',
}

/** The sample surveys by SurveyID, for the areas that place one. */
export const sampleSurveys = {
  assessment: 1,
  pulse: 2,
  sleepQuiz: 3,
  liftingQuiz: 4,
  recommendationFeedback: 5,
  reviewFeedback: 6,
  checkIn: 8,
  canteen: 9,
  commute: 10,
  spring: 11,
  teamPulse: 12,
}

/**
 * Spread into a question to name the property that its answer is saved to. `as const` keeps the
 * object name a literal type instead of a plain string.
 */
const measuring = (SavePropertyName: 'Height' | 'Weight') => ({ SavePropertyName, SaveObjectName: 'EmployeeBiometric' as const })
/**
 * These go with the answers 'notsure' and 'noresponse', which the sample submissions give to
 * questions 102, 109 and 801 in place of a value.
 */
const eitherWay = { AllowNotSure: true, AllowNoResponse: true }
const repeats = { AllowMultipleSubmissionsPerPeriod: true }
/**
 * Makes three objects to spread into questions, so `body` is { WeightCategory: 'Your Body' }.
 * Names and titles are paired by position and must be reordered together.
 */
const [body, habits, mind] = ['Your Body', 'Your Habits', 'Your Mind'].map((WeightCategory) => ({ WeightCategory }))

/**
 * Two pages depend on earlier answers. Answering '1' to 104 brings up the page with 105 and 106,
 * and choosing 'Running' in 107 brings up 108. The expression for 108 holds that option's name as
 * text, so renaming the option alone would keep the page hidden. The samples follow both paths:
 * the oldest has '1' for 104 and 4 for 105, and the latest includes 'Running' and answers 108.
 * Without a StartDate here, the default of 2000 days ago covers them all.
 */
const assessment = () =>
  survey(
    sampleSurveys.assessment,
    'myhealth',
    'Your Health Profile',
    {
      ...repeats,
      ...credited,
      EmployerID: 1,
      ShowPageHeaders: true,
      SubmissionPreview: true,
      ProgressStyle: 1,
      DescriptionHTML:
        '<p>A few questions on how you live and feel. It takes about <strong>five minutes</strong>, and each time you return you see what has changed.</p>',
      CompletionHTML: '<p>Thank you! Open a heading below to see how your answers have changed over time.</p>',
    },
    {
      ...page(
        'Body',
        ask(101, 'minmax', 'How tall are you, in inches?', { ...body, Min: '36', Max: '96', Step: '0.5', ...measuring('Height') }),
        ask(102, 'minmax', 'What do you weigh, in pounds?', {
          ...body,
          ...eitherWay,
          Min: '60',
          Max: '600',
          Step: '0.1',
          ...measuring('Weight'),
        }),
        ask(103, 'dateselect', 'When was your last physical?', { ...body, ...optional, AllowNotSure: true }),
      ),
      HeaderHTML: '<p>Your best guess is good enough.</p>',
    },
    page('Habits', ask(104, 'yes_no', 'Do you use tobacco?', { ...habits, AllowNoResponse: true })),
    unless(
      'form.model[104] != 1',
      page(
        'Habits',
        ask(105, 'minmax', 'How many times a day?', { ...habits, Min: '0', Max: '', Step: '1' }),
        ask(106, 'datepicker', 'When did you last try to quit?', { ...habits, ...optional }),
      ),
    ),
    page(
      'Movement',
      ask(107, 'multicheck', 'How do you like to move?', {
        ...habits,
        ...eitherWay,
        ...options('Walking', 'Running', 'Cycling', 'Swimming', 'Team sports'),
        Max: '2',
      }),
    ),
    unless(
      '!form.model[107].includes("Running")',
      page(
        'Movement',
        ask(108, 'multiple_choice', 'How far is your usual run?', {
          ...habits,
          ...options('Under 3 miles', '3 to 6 miles', 'Over 6 miles'),
        }),
      ),
    ),
    page('Mind', ask(109, 'fivescale', 'How often do you wake up rested?', { ...mind, ...eitherWay, SubType: 'frequency' })),
    page(
      'Mind',
      ask(110, 'tenscale', 'How content are you with your life?', {
        ...mind,
        Subtext: '1 is <em>not at all</em>, 10 is <em>entirely</em>.',
      }),
    ),
    page('Goals', ask(111, 'text', 'What would you like to change this year?', { ...mind, ...optional })),
  )

/**
 * Each question has at least one option made with `right`, without which there would be nothing to
 * score. Question 304 has two, so a full answer there is a list. With no EmployerID, the quizzes
 * are open to everybody.
 */
const quizzes = () => [
  survey(
    sampleSurveys.sleepQuiz,
    'quiz',
    'Sleep Basics',
    {
      ...repeats,
      ShowAnswerNotes: true,
      SaveFirstAnswer: true,
      SystemEventsThreshold: 70,
      DescriptionHTML: '<p>Five questions. Your first answer to each one counts.</p>',
      CompletionHTML: '<p>That was the quiz. Sleep well!</p>',
    },
    page(
      'At Night',
      ask(301, 'multiple_choice', 'How much sleep do most adults need?', {
        ...options(
          { name: '5 to 6 hours', notes: 'Very few people do well on so little.' },
          right('7 to 9 hours', 'And at about the same time each night.'),
          'Over 10 hours',
        ),
        AllowNotSure: true,
      }),
      ask(302, 'true_false', 'A cool bedroom helps you sleep.', options(right('True', 'Around 65 °F suits most people.'), 'False')),
    ),
    page(
      'By Day',
      ask(303, 'yes_no', 'Does a long weekend make up for a week of short nights?', options('Yes', right('No'))),
      ask(304, 'multicheck', 'What helps you fall asleep?', {
        ...options(right('Daylight in the morning'), right('A walk'), 'Coffee after dinner'),
        Max: '0',
      }),
      ask(305, 'true_false', 'A nightcap makes sleep deeper.', options('True', right('False'))),
    ),
  ),
  survey(
    sampleSurveys.liftingQuiz,
    'quiz',
    'Lifting Safely',
    { ...repeats, RequireCorrectAnswerToAdvance: true, SystemEventsThreshold: 100, CompletionHTML: '<p>Your back thanks you.</p>' },
    page('', ask(401, 'multiple_choice', 'What should do the lifting?', options('Your back', right('Your legs'), 'Your arms'))),
    page('', ask(402, 'true_false', 'Hold the load close to your body.', options(right('True'), 'False'))),
  ),
]

/**
 * These leave out EmployerID, which makes them the service's own.
 */
const ofTheService = () => {
  // Replaces the default privacy, so these answers go together with the member's name.
  const open = { ...repeats, Privacy: 'Identified' }
  return [
    survey(
      sampleSurveys.recommendationFeedback,
      'feedback',
      'About This Recommendation',
      open,
      page(
        '',
        ask(501, 'multiple_choice', 'Why is this not for you?', options('I already do this', 'It does not interest me', 'Not right now')),
      ),
    ),
    survey(
      sampleSurveys.reviewFeedback,
      'feedback',
      'About This Review',
      open,
      page(
        '',
        ask(601, 'minmax', 'Number of the review', { ...optional, IsDisabled: true }),
        ask(602, 'image', 'The document', optional),
        ask(603, 'text', 'What made it hard to decide?'),
      ),
    ),
  ]
}

const ofBrightwater = () => {
  // Shared by most of this group. Each survey spreads it first, so a date given after it wins. The
  // canteen survey needs that: its samples are 35 and 40 days old and would come before a start 10
  // days ago. The other dates give one survey that has ended and one that starts in three days.
  // The sleep check does without `own`, because its samples reach back 1824 days.
  const own = { EmployerID: 1, Privacy: 'Anonymous', StartDate: moment(-10), CompletionHTML: '<p>Thank you. We read every answer.</p>' }
  return [
    survey(
      sampleSurveys.pulse,
      'survey',
      'How Is Work?',
      { ...own, EndDate: moment(20), ProgressStyle: 1, DescriptionHTML: '<p>Three questions that help us plan the next quarter.</p>' },
      page('', ask(201, 'fivescale', 'I have enough time for breaks.', { ...eitherWay, SubType: 'agreement' })),
      page('', ask(202, 'yes_no', 'Would you join a lunchtime walk?')),
      page('', ask(203, 'text', 'What else should we know?', optional)),
    ),
    survey(
      sampleSurveys.checkIn,
      'myhealth',
      'Monthly Sleep Check',
      { ...repeats, ...credited, EmployerID: 1, DescriptionHTML: '<p>Two questions, once a month.</p>' },
      page(
        '',
        ask(801, 'minmax', 'How many hours do you sleep a night?', { ...eitherWay, Min: '3', Max: '12', step: '0.1' }),
        ask(802, 'yes_no', 'Do you keep a regular bedtime?'),
      ),
    ),
    survey(
      sampleSurveys.canteen,
      'survey',
      'The New Canteen Menu',
      { ...own, StartDate: moment(-60) },
      page(
        '',
        ask(901, 'fivescale', 'How do you like it?', { SubType: 'satisfaction' }),
        ask(902, 'multicheck', 'What have you tried?', options('Salad', 'Salad bar', 'Soup')),
      ),
    ),
    survey(
      sampleSurveys.commute,
      'survey',
      'Your Way to Work',
      { ...own, StartDate: moment(-120), EndDate: moment(-90) },
      page('', ask(1001, 'multiple_choice', 'How do you get to work?', options('On foot', 'By bike', 'By bus or train', 'By car'))),
    ),
    survey(
      sampleSurveys.spring,
      'survey',
      'Ideas for the Team Day',
      { ...own, StartDate: moment(3) },
      page('', ask(1101, 'text', 'What should we do together?')),
    ),
  ]
}

/** Five questions about each of five topics. */
function teamPulse() {
  // A topic's place decides its question ids, so add new topics at the end: one put in the middle
  // would move the later topics to ids that already have other answers.
  const pages = ['workload', 'working hours', 'workplace', 'equipment', 'training'].map((topic, index) => {
    // Each topic takes five ids in a row: the first has 1201 to 1205, the fifth 1221 to 1225.
    const id = 1201 + index * 5
    return page(
      '',
      ask(id, 'fivescale', `How satisfied are you with your ${topic}?`, { SubType: 'satisfaction' }),
      ask(id + 1, 'tenscale', `How important to you is a change in your ${topic}?`),
      ask(id + 2, 'yes_no', `Have you talked about your ${topic} with your lead this month?`),
      ask(id + 3, 'multiple_choice', `What has become of your ${topic} since last month?`, options('Worse', 'The same', 'Better')),
      ask(id + 4, 'fivescale', `How often do you worry about your ${topic}?`, { SubType: 'frequency' }),
    )
  })
  // Invites all colleagues. The sample rounds take their members from the front of the same list,
  // so everyone who answers was invited.
  const invited = { InviteOnly: true, InviteeIDs: colleagues().map((each) => each.EmployeeID) }
  // The oldest sample round is 157 days back, so the start must lie before that.
  const settings = { ...repeats, ...invited, EmployerID: 1, Privacy: 'Anonymous', StartDate: moment(-170) }
  return survey(sampleSurveys.teamPulse, 'survey', 'Monthly Team Pulse', settings, ...pages)
}

/**
 * Templates are in here too, so whoever lists surveys for members has to look at `Template`.
 * SurveyIDs must be unique over all groups, since a lookup returns the first match.
 */
export const surveys = remembered((): StoredSurvey[] => [
  assessment(),
  ...quizzes(),
  ...ofTheService(),
  ...ofBrightwater(),
  teamPulse(),
  ...surveyTemplates(),
])

/**
 * Takes an unknown value so that request input can be passed as it comes: the strict comparison
 * finds nothing for a value that is not a string.
 */
export const surveyByLongID = (long: unknown) => surveys.current.find((each) => each.SurveyIDLong === long && !each.IsDeleted)
/** Also finds a deleted one. */
export const surveyByID = (SurveyID: number) => surveys.current.find((each) => each.SurveyID === SurveyID)
