/*
 * Holds the topic tree of the learning content in memory, along with what each member has chosen
 * for the newsletter. The nested table is flattened once into a list of topics, which the two
 * lookups search by slug or by parent. Newsletter choices refer to topics by ID, so their sample
 * entry resolves its slugs through the same lookup.
 */
import type { CommPref } from '#contract/Learn'
import type { Individual } from '#contract/Menu'
import { remembered } from '../server/state'
import { personByEmail } from './people'

export interface StoredTopic {
  LearnTagID: number
  ParentLearnTagID: number | null
  Tag: string
  Slug: string
  Icon: string
}

/** The topic that holds whatever a member's newsletter covers. */
export const myTopicsSlug = 'my-topics'

const tree: [name: string, icon: string, ...subTopics: string[]][] = [
  ['My Topics', 'icon-star'],
  ['Fitness', 'icon-running', 'Walking', 'Strength', 'Stretching', 'Swimming'],
  ['Nutrition', 'icon-utensils', 'Recipes', 'Hydration'],
  ['Sleep', 'icon-moon'],
  ['Mind', 'icon-brain', 'Stress', 'Meditation'],
  ['Heart Health', 'icon-heart'],
  ['At Work', 'icon-briefcase', 'Ergonomics', 'Breaks'],
  ['Family', 'icon-users'],
  ['Money', 'icon-coins'],
  ['Prevention', 'icon-shield'],
  ['Outdoors', 'icon-tree'],
  ['Back Care', ''],
  ['Habits', ''],
  ['Seasons', 'icon-sun'],
  ['Travel', 'icon-plane'],
  ['Aging Well', ''],
  ['Quitting Tobacco', ''],
  ['Pregnancy', ''],
]

/**
 * The slug derives from the name, so 'Back Care' is found as 'back-care'; renaming a topic breaks
 * references by slug.
 */
const topic = (LearnTagID: number, Tag: string, ParentLearnTagID: number | null, Icon = ''): StoredTopic => ({
  LearnTagID,
  ParentLearnTagID,
  Tag,
  Slug: Tag.toLowerCase().replaceAll(' ', '-'),
  Icon,
})

export const learnTopics = remembered(() =>
  tree.flatMap(([name, icon, ...subTopics], index) => {
    // Fitness, at index 1, gets 20 and its subtopics 21 to 24. A tenth subtopic would take the
    // next parent's ID, and inserting a row shifts all IDs after it.
    const id = (index + 1) * 10
    return [topic(id, name, null, icon), ...subTopics.map((each, place) => topic(id + place + 1, each, id))]
  }),
)

export const topicBySlug = (slug: string) => learnTopics.current.find(({ Slug }) => Slug === slug.toLowerCase())
/**
 * Passing null gives the top level.
 */
export const topicsBelow = (id: number | null) => learnTopics.current.filter(({ ParentLearnTagID }) => ParentLearnTagID === id)

interface Newsletter {
  frequency: CommPref
  topicIDs: Set<number>
}

const newsletters = remembered(() => {
  const ofMaya: Newsletter = { frequency: 'weekly', topicIDs: new Set(['sleep', 'walking'].map((slug) => topicBySlug(slug)!.LearnTagID)) }
  return new Map([[personByEmail('member@example.com')!.EmployeeID, ofMaya]])
})

export function newsletterOf({ EmployeeID }: Individual) {
  // The default is stored before it is returned, so a caller's changes to the object last.
  if (!newsletters.current.has(EmployeeID)) newsletters.current.set(EmployeeID, { frequency: 'off', topicIDs: new Set() })
  return newsletters.current.get(EmployeeID)!
}
