/*
 * Lets staff list and edit the items of the library, file them under topics and look up a survey
 * before using it for a quiz. The editor copies plain fields itself, while word count, topics and
 * picture need translation after the save and back again for the view. Topic IDs are stored with
 * the item, and the form works with tags.
 */
import { neededFor, type LearnContentRecord, type LearnTag } from '#contract/Learn'
import { learnContent, quizOf, type StoredContent } from '../data/learnContent'
import { learnTopics, myTopicsSlug, topicsBelow, type StoredTopic } from '../data/learnTopics'
import { ok, refuse, type Answers } from '../server/answers'
import { isStaff } from '../server/who'
import { noAccess, table } from '../tables/table'
import { day } from '../tools/dates'
import { pick } from '../tools/pick'
import { editor } from '../workstation/editor'

const noSurvey = 'There is no survey with this ID.'
const kinds = ['article', 'image', 'tool', 'video', 'quiz', 'news']

/**
 * The member's own topic is filled from subscriptions, so nothing can be filed there.
 */
const isFileable = ({ Slug }: StoredTopic) => Slug !== myTopicsSlug
const asTag = (topic: StoredTopic): LearnTag => pick(topic, ['LearnTagID', 'Tag', 'Slug'])
/**
 * Follows the order of the topics, not that of the IDs, and silently drops unknown ones.
 */
const topicsAmong = (ids: number[]) => learnTopics.current.filter((topic) => isFileable(topic) && ids.includes(topic.LearnTagID))
const idsOf = (tags: LearnTag[]) => tags.map(({ LearnTagID }) => LearnTagID)

/**
 * The word count is read from the request because it is not among the fields that the editor
 * copies. Each kind names the field it can not do without; a quiz must also point to a survey that
 * exists, and its word count goes unchecked.
 */
function complaint(item: StoredContent, { WordCount }: LearnContentRecord) {
  if (!item.Headline?.trim() || !kinds.includes(item.Type)) return 'An item needs a headline and a type.'
  const needed = neededFor[item.Type]
  if (needed && !item[needed]?.trim()) return `An item of this type needs its ${needed}.`
  if (item.Type === 'quiz') return quizOf(item.QuizID) ? undefined : noSurvey
  // Blank and "250" pass, "1.5" and "-3" do not. For a video the same field holds the length.
  if (!/^\s*\d*\s*$/.test(WordCount ?? '')) return `The ${item.Type === 'video' ? 'length' : 'word count'} must be a whole number.`
}

export const answers: Answers = {
  ...table('CRUD\\LearnContents', {
    columns: { LearnContentID: 'key', Headline: 'text', Type: 'text', Author: 'text', PublishDate: 'date' },
    mayRead: isStaff,
    rows: () =>
      learnContent.current.map((item) => ({
        ...pick(item, ['LearnContentID', 'Type', 'Author', 'PublishDate']),
        Headline: item.Headline?.replace(/<[^>]*>/g, ''),
      })),
  }),

  ...editor('LearnContent', {
    stored: learnContent,
    fields: ['Headline', 'Type', 'VideoURL', 'ToolEmbed', 'QuizID', 'Body', 'Blurb', 'Author', 'Sources'],
    blank: () => ({ PublishDate: day(0), topicIDs: [] }),
    complaint,
    afterSave(saved, { ImageURL, WordCount, LearnTags }) {
      // "250" is stored as 250; blank and "0" both become null, which the view shows as an empty
      // field.
      saved.WordCount = Number(WordCount) || null
      // Replaces the whole filing, so a topic missing from the request is taken off the item.
      saved.topicIDs = idsOf(topicsAmong(idsOf(LearnTags)))
      // Tiles prefer the thumbnail, and would go on showing the former picture.
      if (ImageURL !== undefined && ImageURL !== saved.ImageURL) Object.assign(saved, { ImageURL, Thumbnail: ImageURL })
    },
    // Undoes the translation of the save: the topic IDs are taken out and come back as tags, the
    // number as text.
    view: ({ topicIDs, WordCount, ...item }) => ({
      ...item,
      WordCount: String(WordCount ?? ''),
      LearnTags: topicsAmong(topicIDs).map(asTag),
    }),
  }),

  'Workstation\\LearnContentTags'(_, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const topics = topicsBelow(null).filter(isFileable)
    // Offers two levels: the topics at the top and their direct children.
    return ok(topics.map((topic) => ({ ...asTag(topic), ChildLearnTags: topicsBelow(topic.LearnTagID).map(asTag) })))
  },

  'Workstation\\CheckQuiz'({ QuizID }, call) {
    if (!isStaff(call)) return refuse(noAccess)
    const quiz = quizOf(QuizID)
    return quiz ? ok(pick(quiz, ['Name', 'DescriptionHTML', 'SurveyIDLong'])) : refuse(noSurvey)
  },
}
