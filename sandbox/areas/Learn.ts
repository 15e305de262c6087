/*
 * Serves the learning library to members, as long as their product offers it: topics, searchable
 * items, single items, view times and newsletter choices. Topics form a tree and items hold the
 * IDs of the topics they are filed under, so lists arise by collecting topic IDs and filtering the
 * items. The member's newsletter record supplies the subscriptions that mark topics and fill the
 * topic of one's own. Items pass through their published form before they are searched or sent.
 */
import type { LearnContent, LearnTag } from '#contract/Learn'
import type { Individual } from '#contract/Menu'
import { whileOffered } from '../accounts/products'
import { ok, refuse } from '../server/answers'
import { editsOnRepeat } from '../server/drafts'
import { asPublished, contentViews, learnContent } from '../data/learnContent'
import { learnTopics, myTopicsSlug, newsletterOf, topicBySlug, topicsBelow, type StoredTopic } from '../data/learnTopics'
import { opaqueID } from '../tools/ids'
import { mentions } from '../tools/mentions'
import { addPages } from '../pages'
import { individual } from '../server/who'

const noTopic = 'This topic is not in the library.'
const noItem = 'This item is no longer in the library.'
const mostRecommended = 3

/**
 * Goes down the tree depth first: if 1 has children 2 and 3, and 2 has child 4, the result is 1,
 * 2, 4, 3. It ends only because no topic lies below itself; a cycle would recurse without end.
 */
const withAllBelow = (id: number): number[] => [id, ...topicsBelow(id).flatMap(({ LearnTagID }) => withAllBelow(LearnTagID))]
/**
 * An item filed under several of the IDs is still found once, in the order of the library.
 */
const filedUnder = (ids: number[]) => learnContent.current.filter(({ topicIDs }) => topicIDs.some((id) => ids.includes(id)))

/**
 * The member's own topic has no items filed under it; it gathers those of the subscribed topics.
 * The recursive flag plays no part there, so items in topics below a subscribed one appear only if
 * filed or subscribed there too.
 */
function itemsOf({ LearnTagID, Slug }: StoredTopic, member: Individual, recursive: boolean) {
  if (Slug === myTopicsSlug) return filedUnder([...newsletterOf(member).topicIDs])
  return filedUnder(recursive ? withAllBelow(LearnTagID) : [LearnTagID])
}

/**
 * The item IDs cover the whole branch, even where a list shows the topic's direct items alone.
 */
const toldTopic = ({ LearnTagID, Tag, Slug, Icon }: StoredTopic, member: Individual): LearnTag => ({
  LearnTagID,
  Tag,
  Slug,
  Icon,
  LearnContentTags: filedUnder(withAllBelow(LearnTagID)).map(({ LearnContentID }) => ({ LearnContentID })),
  isSubscribed: newsletterOf(member).topicIDs.has(LearnTagID),
})

/**
 * Lists get these fields only; the body travels with the single item.
 */
const tileOf = ({ LearnContentID, Type, Headline, ImageURL, Thumbnail, Starred, PublishDate }: LearnContent): LearnContent => ({
  LearnContentID,
  Type,
  Headline,
  ImageURL,
  Thumbnail,
  Starred,
  PublishDate,
})

addPages({ '/sandbox/library-views': () => ({ type: 'application/json', data: JSON.stringify(contentViews.current, null, 2) }) })

// A repeat is given the view ID from the first answer, so that it updates that view and does not
// open another.
editsOnRepeat('Learn\\SaveLearnItemViewTime', (_, first) => ({ learnContentViewIDLong: first.LearnContentViewIDLong }))

export const answers = whileOffered('AllowLearn', {
  'Learn\\GetLibraryTopics'({ currentTag, breadcrumbs = [] }, call) {
    const member = individual(call)!
    // Three outcomes matter: a topic, null for the top of the library when no tag is given, and
    // undefined for an unknown slug, which is refused.
    const current = currentTag ? topicBySlug(currentTag) : null
    if (current === undefined) return refuse(noTopic)
    // An unknown slug becomes an empty list and drops out, so a stale breadcrumb does not spoil
    // the answer. The pairs become an object keyed by slug.
    const crumbs = breadcrumbs.flatMap((slug) => [topicBySlug(slug) ?? []].flat().map((topic) => [slug, toldTopic(topic, member)] as const))
    return ok({
      Topic: current && toldTopic(current, member),
      ChildTopics: topicsBelow(current?.LearnTagID ?? null).map((topic) => toldTopic(topic, member)),
      Breadcrumbs: Object.fromEntries(crumbs),
    })
  },

  'Learn\\GetLearnContent'({ recursive, slug, searchText, contentType }, call) {
    const member = individual(call)!
    const topic = slug ? topicBySlug(slug) : null
    if (topic === undefined) return refuse(noTopic)
    const all = topic ? itemsOf(topic, member, recursive) : learnContent.current
    // Publishing comes before the filter, so a search can not hit text that the item's kind does
    // not show.
    const found = all
      .map(asPublished)
      .filter(({ Type, Headline, Blurb, Body }) => (!contentType || Type === contentType) && mentions(searchText, Headline, Blurb, Body))
    // The types come from the items before filtering, so choosing one type does not make the
    // others vanish from the choice.
    return ok({
      LearnContent: found.map(tileOf),
      ContentTypes: [...new Set(all.map(({ Type }) => Type))],
      CommPref: newsletterOf(member).frequency,
    })
  },

  'Learn\\GetLearnContentItem'({ learnContentItemID }, call) {
    const member = individual(call)!
    const stored = learnContent.find(learnContentItemID)
    if (!stored) return refuse(noItem)
    const { topicIDs } = stored
    const LearnTags = learnTopics.current.filter(({ LearnTagID }) => topicIDs.includes(LearnTagID)).map((topic) => toldTopic(topic, member))
    // Shares at least one topic with the item, leaves the item itself out and stops at three.
    const RecommendedLearnContent = filedUnder(topicIDs)
      .filter((each) => each !== stored)
      .slice(0, mostRecommended)
      .map(tileOf)
    return ok({
      LearnContentItem: { ...asPublished(stored), LearnTags, RecommendedLearnContent },
      CommPref: newsletterOf(member).frequency,
    })
  },

  'Learn\\SaveLearnItemViewTime'({ viewSecs, learnContentViewIDLong, learnContentItemID }, call) {
    const { EmployeeID } = individual(call)!
    const item = learnContent.find(learnContentItemID)
    if (!item) return refuse(noItem)
    if (!Number.isFinite(viewSecs) || viewSecs < 0) return refuse('The view time must be a number of seconds.')
    const views = contentViews.current
    // The first report has no ID and gets one derived from the number of views so far. It stays
    // unique as long as views are only ever added.
    const LearnContentViewIDLong = learnContentViewIDLong ?? opaqueID('view', views.length)
    // A new view starts at zero seconds and then takes the same path as a known one.
    if (!learnContentViewIDLong) views.push({ LearnContentViewIDLong, LearnContentID: item.LearnContentID, EmployeeID, ViewSecs: 0 })
    const view = views.find((each) => each.LearnContentViewIDLong === LearnContentViewIDLong)
    // Covers an unknown ID as well: the missing view has no employee, so the comparison fails.
    // Only the member who opened a view may extend it, and only for the same item.
    if (view?.EmployeeID !== EmployeeID || view.LearnContentID !== item.LearnContentID) return refuse('This view belongs to another item.')
    // Reports may overtake each other.
    view.ViewSecs = Math.max(view.ViewSecs, viewSecs)
    return ok({ LearnContentViewIDLong })
  },

  'Learn\\GetLearnTopics'({ searchTerm }, call) {
    const member = individual(call)!
    // A topic whose own name matches brings along all its direct children. Otherwise just the
    // matching children come, and with none of them the topic is left out.
    const LearnTopics = topicsBelow(null).flatMap((topic) => {
      const isNamed = mentions(searchTerm, topic.Tag)
      const below = topicsBelow(topic.LearnTagID).filter(({ Tag }) => isNamed || mentions(searchTerm, Tag))
      // The member's own topic is no subject to subscribe to, so it never appears in this choice.
      if (topic.Slug === myTopicsSlug || !(isNamed || below.length)) return []
      return { ...toldTopic(topic, member), ChildLearnTags: below.map((each) => toldTopic(each, member)) }
    })
    return ok({ LearnTopics, CommPref: newsletterOf(member).frequency })
  },

  'Learn\\SaveMyTopics'({ myTopics, commPref }, call) {
    const newsletter = newsletterOf(individual(call)!)
    // Accepts one topic, a list or nothing. The mark for a change is read on the outer topics, and
    // a marked one brings all its children, marked or not.
    const changed = [myTopics ?? []]
      .flat()
      .filter(({ isDirty }) => isDirty)
      .flatMap((topic) => [topic, ...(topic.ChildLearnTags ?? [])])
    // Everything is checked before the first write, so a refusal leaves subscriptions and
    // frequency as they were.
    if (changed.some(({ LearnTagID }) => !learnTopics.current.some((each) => each.LearnTagID === LearnTagID))) return refuse(noTopic)
    if (commPref !== undefined && !['off', 'weekly', 'monthly'].includes(commPref))
      return refuse('Please choose how often the newsletter comes.')
    // A topic that occurs twice ends as its last occurrence says, since adding and deleting in a
    // set simply follow each other.
    for (const { LearnTagID, isSubscribed } of changed) newsletter.topicIDs[isSubscribed ? 'add' : 'delete'](LearnTagID)
    newsletter.frequency = commPref ?? newsletter.frequency
    return ok({ CommPref: newsletter.frequency })
  },
})
