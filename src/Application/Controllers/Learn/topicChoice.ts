import type { LearnTag } from '#contract/Learn'

type Topic = LearnTag & { ChildLearnTags: LearnTag[] }

/** A topic with all its sub-topics, and those of them that the filter shows. */
export interface TopicRow {
  topic: Topic
  shown: LearnTag[]
  isOpen: boolean
}

/** The ticks of a member, which outlast the filtered lists in which they were set. */
export function topicChoice() {
  const known = new Map<number, Topic>()
  /** What the server has of each topic and sub-topic. */
  const stored = new Map<number, boolean>()

  function rowOf(sent: LearnTag, filter: string): TopicRow {
    const topic = known.get(sent.LearnTagID) ?? { ...sent, ChildLearnTags: [] }
    known.set(topic.LearnTagID, topic)
    for (const { LearnTagID, isSubscribed } of [sent, ...(sent.ChildLearnTags ?? [])]) stored.set(LearnTagID, !!isSubscribed)
    if (!topic.isDirty) topic.isSubscribed = sent.isSubscribed
    const shown = (sent.ChildLearnTags ?? []).map((child) => {
      const held = topic.ChildLearnTags.find(({ LearnTagID }) => LearnTagID === child.LearnTagID)
      if (!held) topic.ChildLearnTags.push(child)
      else if (!topic.isDirty) held.isSubscribed = child.isSubscribed
      return held ?? child
    })
    return { topic, shown, isOpen: shown.some(({ isSubscribed, Tag }) => isSubscribed || (filter && Tag.toLowerCase().includes(filter))) }
  }

  const isChanged = ({ LearnTagID, isSubscribed }: LearnTag) => !!isSubscribed !== stored.get(LearnTagID)

  return {
    layOver: (list: LearnTag[], filter = '') => list.map((sent) => rowOf(sent, filter.trim().toLowerCase())),
    changed: () => [...known.values()].filter((topic) => topic.isDirty && [topic, ...topic.ChildLearnTags].some(isChanged)),
  }
}

export function tickTopic(topic: Topic, isSubscribed: boolean) {
  for (const each of [topic, ...topic.ChildLearnTags]) Object.assign(each, { isSubscribed, isDirty: true })
}

/** The server learns of a sub-topic through the record of its topic. */
export function tickSubTopic(child: LearnTag, topic: Topic, isSubscribed: boolean) {
  child.isSubscribed = isSubscribed
  topic.isDirty = true
  if (!isSubscribed) topic.isSubscribed = false
}
