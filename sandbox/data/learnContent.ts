import type { LearnContent, LearnContentType } from '#contract/Learn'
import { day } from '../tools/dates'
import { posterUrl } from '../pages/poster'
import { remembered } from '../server/state'
import { records } from '../tables/records'
import { pick } from '../tools/pick'
import { topicBySlug } from './learnTopics'
import { sampleSurveys, surveyByID } from './surveys'

export interface StoredContent extends Omit<LearnContent, 'QuizIDLong'> {
  QuizID?: string | null
  Sources?: string
  topicIDs: number[]
}

export interface ContentView {
  LearnContentViewIDLong: string
  LearnContentID: number
  EmployeeID: number
  ViewSecs: number
}

type Sample = [type: LearnContentType, headline: string, symbol: string, topics: string, blurb: string, more?: Partial<StoredContent>]

const text = (...paragraphs: string[]): Partial<LearnContent> => ({
  Body: paragraphs.map((each) => (each.startsWith('<') ? each : `<p>${each}</p>`)).join(''),
  WordCount: paragraphs.join(' ').split(' ').length,
  Author: 'The Kestrova health desk',
  Copyright: '&copy; Kestrova. For information only; it does not replace your doctor’s advice.',
})

const waterTool = `<!doctype html><html lang="en"><title>Water</title><body style="font: 18px system-ui; padding: 16px; color: #1d2a20">
  <label>Minutes of exercise today<br><input type="range" max="120" step="15" value="30" style="width: 100%; accent-color: #47780f"></label><h2></h2>
  <script>
    const [range, result] = document.querySelectorAll('input, h2')
    range.oninput = () => (result.textContent = range.value + ' minutes: about ' + (8 + range.value / 15) + ' glasses')
    range.oninput()
  </script></body></html>`

const samples = (): Sample[] => [
  [
    'article',
    'Ten Minutes on Foot',
    'directions_walk',
    'walking heart-health habits',
    'The shortest walk that is worth putting your shoes on for.',
    {
      Starred: true,
      ...text(
        'A walk does not have to be long to count. Ten brisk minutes warm you up, clear your head and fit between two meetings.',
        '<h2>Where to find ten minutes</h2><ul><li>Get off the bus one stop early.</li><li>Take a call on your feet.</li><li>Go around the block after lunch.</li></ul>',
        'Brisk means that you can still talk, but would rather not sing. When it feels easy, add a second walk before you add speed.',
      ),
    },
  ],
  [
    'video',
    'One Minute of Calm Breathing',
    'air',
    'meditation stress breaks',
    'Breathe in while the circle grows, and out while it shrinks.',
    {
      Starred: true,
      VideoURL: '/content/library/breathing.webm',
    },
  ],
  [
    'article',
    'A Bedroom Made for Sleep',
    'bedtime',
    'sleep habits',
    'Cool, dark and quiet goes a long way.',
    text(
      'Your body takes falling light and falling temperature as signs that the day is over. Help it: dim the lamps an hour before bed, and open the window.',
      'Charge your phone in another room. If you lie awake for long, get up and read until you feel tired again.',
    ),
  ],
  [
    'news',
    'Lunchtime Walking Groups Are Back',
    'groups',
    'walking breaks outdoors',
    'They leave from the main entrance at noon.',
    text(
      'Three groups set out every Tuesday and Thursday: an easy one, a brisk one, and one that stops for coffee. Nobody has to sign up.',
    ),
  ],
  ['tool', 'How Much Water Today?', 'water_drop', 'hydration seasons', 'A rough guide for active days.', { ToolEmbed: waterTool }],
  ['quiz', 'Quiz: Sleep Basics', 'quiz', 'sleep', 'Five questions about your nights.', { QuizID: String(sampleSurveys.sleepQuiz) }],
  [
    'image',
    'A Balanced Plate',
    'restaurant',
    'nutrition family',
    'Half vegetables and fruit, a quarter grains, a quarter protein.',
    {
      ImageURL: '/content/library/plate.svg',
      Thumbnail: posterUrl('restaurant', 30),
    },
  ],
  [
    'article',
    'Set Up Your Desk in <em>Five</em> Steps',
    'desk',
    'ergonomics back-care',
    'Start with the chair and work upward.',
    text(
      '<ol><li>Feet flat on the floor.</li><li>Lower back against the rest.</li><li>Elbows level with the desk.</li><li>Screen an arm away.</li><li>Its top at eye level.</li></ol>',
      'Then forget about sitting perfectly. The best posture is the next one.',
    ),
  ],
  [
    'quiz',
    'Quiz: Lifting Safely',
    'fitness_center',
    'strength back-care',
    'Do you know how to spare your back?',
    { QuizID: String(sampleSurveys.liftingQuiz) },
  ],
  [
    'article',
    'Overnight Oats, Three Ways',
    'breakfast_dining',
    'recipes money',
    'Breakfast that makes itself.',
    text(
      'Stir half a cup of oats into half a cup of milk and leave the jar in the fridge. In the morning add grated apple, or berries, or banana and peanut butter.',
    ),
  ],
  [
    'news',
    'Flu Shots Are Available Now',
    'vaccines',
    'prevention seasons aging-well',
    'Most plans cover them in full.',
    text(
      'Pharmacies give the shot without an appointment. Bring your insurance card, and allow about two weeks for the protection to build.',
    ),
  ],
  [
    'article',
    'Stretches for a Long Trip',
    'flight',
    'stretching travel',
    'All of them work in a narrow seat.',
    text('Once an hour, circle your ankles, roll your shoulders and turn slowly to each side. Walk the aisle whenever you can.'),
  ],
  [
    'article',
    'The First Week Without Tobacco',
    'smoke_free',
    'quitting-tobacco heart-health stress',
    'A craving passes, whether or not you give in.',
    text(
      'Choose a day and tell somebody. Keep water and something to chew at hand, and change the routines that used to end in a cigarette.',
    ),
  ],
]

export const learnContent = records('LearnContentID', () =>
  samples().map(([Type, Headline, symbol, topics, Blurb, more], index): StoredContent => ({
    LearnContentID: index + 1,
    Type,
    Headline,
    Blurb,
    ImageURL: posterUrl(symbol, (95 + index * 67) % 360),
    PublishDate: day(-2 - index * 3),
    topicIDs: topics.split(' ').map((slug) => topicBySlug(slug)!.LearnTagID),
    ...more,
  })),
)

export function quizOf(QuizID: StoredContent['QuizID']) {
  const survey = surveyByID(Number(QuizID))
  return survey?.IsDeleted || survey?.Template ? undefined : survey
}

/** What members get of an item: nothing that it keeps from a former kind. */
export function asPublished(item: StoredContent): LearnContent {
  const { Type } = item
  return {
    ...pick(item, ['LearnContentID', 'Type', 'Headline', 'Author', 'Copyright', 'ImageURL', 'Thumbnail', 'PublishDate', 'Starred']),
    ...(Type === 'quiz' ? { QuizIDLong: quizOf(item.QuizID)?.SurveyIDLong } : pick(item, ['Body', 'Blurb', 'WordCount'])),
    ...(Type === 'video' && { VideoURL: item.VideoURL }),
    ...(Type === 'tool' && { ToolEmbed: item.ToolEmbed }),
  }
}

export const contentViews = remembered((): ContentView[] => [])
