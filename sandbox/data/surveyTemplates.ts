/*
 * Builds the ready-made surveys that others can be made from. Each goes through the same `survey`,
 * `page` and `ask` helpers as a real survey, and differs by the `Template` entry that `template`
 * puts among its settings. The result joins the real surveys in one list, so template ids and
 * question ids must not clash with theirs. Here a question's id is its template's id times 100
 * plus its place, as 2101 is the first question of template 21.
 */
import { ask, credited, optional, options, page, survey, unless } from './surveyParts'

/** The sample templates by SurveyID. */
export const sampleTemplates = { commute: 21, pulse: 22, lunch: 23, stress: 24, movement: 25 }

/**
 * Gives settings for the `more` of `survey`. Templates that need other settings spread this first
 * and add theirs after it, as Team Pulse does to be anonymous. The picture is a path without its
 * ending: '12689a/directions_bike' becomes '/content/templates/12689a/directions_bike.svg'.
 */
const template = (picture: string, about: string, ...themes: string[]) => ({
  Template: { PhotoURL: `/content/templates/${picture}.svg`, Description: `<p>${about}</p>`, themes },
  CompletionHTML: '<p>Thank you for your answers.</p>',
  ProgressStyle: 1,
})

/**
 * A function, so that each call builds new objects and edits to an earlier list do not carry over.
 * A page's hide expression names a question by id, so renumbering 2101 means changing the
 * expression of 'Your Ride' as well.
 */
export const surveyTemplates = () => [
  survey(
    sampleTemplates.commute,
    'survey',
    'Cycling to Work',
    template(
      '12689a/directions_bike',
      'Learn who cycles and what would help. Only cyclists are asked about their ride.',
      'Movement',
      'Workplace',
    ),
    page('Your Commute', ask(2101, 'yes_no', 'Do you cycle to work?')),
    unless(
      'form.model[2101] != 1',
      page('Your Ride', ask(2102, 'minmax', 'How many miles is your ride?', { Min: '0', Max: '100', Step: '0.5' })),
    ),
    page(
      'What Would Help',
      ask(2103, 'multicheck', 'What would make cycling easier?', { ...options('Showers', 'A locked shed', 'A repair day'), Max: '2' }),
    ),
  ),
  survey(
    sampleTemplates.pulse,
    'survey',
    'Team Pulse',
    { ...template('6a3fb5/groups', 'A short, anonymous look at workload and mood.', 'Mental Health', 'Workplace'), Privacy: 'Anonymous' },
    page(
      'Your Week',
      ask(2201, 'fivescale', 'My workload is manageable.', { SubType: 'agreement', AllowNoResponse: true }),
      ask(2202, 'tenscale', 'How was your week?'),
    ),
    page('Your Ideas', ask(2203, 'text', 'What one thing should change?', optional)),
  ),
  survey(
    sampleTemplates.lunch,
    'survey',
    'Lunch Habits',
    template('47780f/restaurant', 'Find out where and how your people eat at midday.', 'Nutrition'),
    page(
      '',
      ask(2301, 'multiple_choice', 'Where do you usually have lunch?', options('At my desk', 'In the canteen', 'Outside', 'I skip it')),
      ask(2302, 'fivescale', 'How often does it include vegetables?', { SubType: 'frequency' }),
    ),
  ),
  survey(
    sampleTemplates.stress,
    'myhealth',
    'Stress and Rest',
    { ...template('3b4a9c/bedtime', 'Members see how their sleep and stress change over time.', 'Mental Health', 'Sleep'), ...credited },
    page(
      '',
      ask(2401, 'fivescale', 'How often do you feel tense?', { SubType: 'frequency', WeightCategory: 'Your Mind' }),
      ask(2402, 'yes_no', 'Do you fall asleep easily?', { WeightCategory: 'Your Habits' }),
    ),
  ),
  survey(
    sampleTemplates.movement,
    'myhealth',
    'Everyday Movement',
    { ...template('b3472b/directions_walk', 'How much members move and sit on a usual day.', 'Movement'), ...credited },
    page(
      '',
      ask(2501, 'minmax', 'How many hours a day do you sit?', { Min: '0', Max: '24', Step: '1' }),
      ask(2502, 'fivescale', 'How often do you take the stairs?', { SubType: 'frequency' }),
    ),
  ),
]
