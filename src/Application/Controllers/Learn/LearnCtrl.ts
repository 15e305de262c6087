/*
 * Shows a topic of the library with its sub-topics and items. The path in the address gives the
 * slugs, and the last of them is the topic asked for. Topics load first and items after them, each
 * into the same screen object. A search reloads the items alone.
 */
import { reactive } from 'vue'
import type { LearnContent, LearnContentType, LearnTag } from '#contract/Learn'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { slugsOf } from '#app/Utility/treePath'
import { useInView } from '#framework/lifetime'
import { stateParams } from '#framework/screens'

export const fewTopics = 15
export const manyTopics = 100

/** The topic that holds whatever the member's newsletter covers. */
const myTopics = 'my-topics'

/**
 * The member's own topic is kept even when it is empty; another one needs at least one content
 * tag.
 */
const isWorthOpening = ({ Slug, LearnContentTags }: LearnTag) => Slug === myTopics || !!LearnContentTags?.length

/** One topic of the library, or its home: the sub-topics, and the items by type and text. */
export default function LearnCtrl() {
  const { learnPath, contentType } = stateParams<{ learnPath: string; contentType: string }>()
  const pathArray = slugsOf(learnPath, 'learn')
  // The slugs ['health', 'sleep'] give 'sleep'. An empty path gives null, which stands for the
  // library's home.
  const currentTag = pathArray.at(-1) || null
  const isInView = useInView()
  // The text of the last search sent. It is kept apart from the input, so a reload doesn't pick up
  // words that are still being typed.
  let searched = ''

  const tree: Load = useLoad('Learn\\GetLibraryTopics', {
    params: () => ({ currentTag, breadcrumbs: pathArray }),
    onFailure: 'An error occurred. Please try again.',
    refusal: 'An error occurred. Please try again.',
    show(payload) {
      screen.currentTopic = payload?.Topic ?? undefined
      screen.topics = payload?.ChildTopics.filter(isWorthOpening)
      screen.breadcrumbs = payload?.Breadcrumbs
    },
  })
  const list: Load = useLoad('Learn\\GetLearnContent', {
    params: () => ({ recursive: true, slug: currentTag, searchText: searched, contentType: contentType || null }),
    cacheSeconds: 600,
    onFailure: false,
    show(payload) {
      // An empty array means that nothing was found, undefined that there is no answer to show.
      screen.learnContent = payload?.LearnContent ?? []
      screen.availableContentTypes = payload?.ContentTypes
      // An answer without a preference leaves the earlier value standing.
      if (payload?.CommPref) screen.getsNewsletter = payload.CommPref !== 'off'
    },
  })
  const screen = reactive({
    pathArray,
    contentType,
    isMyTopics: currentTag === myTopics,
    tree,
    list,
    currentTopic: undefined as LearnTag | undefined,
    topics: undefined as LearnTag[] | undefined,
    breadcrumbs: undefined as Record<string, LearnTag> | undefined,
    learnContent: undefined as LearnContent[] | undefined,
    availableContentTypes: undefined as LearnContentType[] | undefined,
    getsNewsletter: true,
    topicLimit: fewTopics,
    search: { text: '' },
    /** No search has been answered yet. */
    loading: true,
    getLibraryTopicsAndContent,
    getLearnContent,
  })

  onContext(() => void getLibraryTopicsAndContent())
  return screen

  async function getLibraryTopicsAndContent() {
    // No items are asked for when the topics didn't load, or when the member has left the screen
    // meanwhile.
    if ((await tree.load()) && isInView()) await loadContent()
  }

  async function getLearnContent() {
    // The items of another search must not stand under the new text; for the same text they stay
    // while the list reloads.
    if (searched !== screen.search.text) screen.learnContent = undefined
    searched = screen.search.text
    await loadContent()
  }

  async function loadContent() {
    await list.load()
    // If the list is loading again after the wait, the flags are left to the run still under way.
    if (list.loading) return
    screen.loading = false
    if (list.failed) screen.learnContent = undefined
  }
}
