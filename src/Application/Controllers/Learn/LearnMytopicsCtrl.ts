/*
 * Lets the member choose how often the newsletter comes and which topics it covers. Every search
 * result is laid over one shared choice, which is also asked for the changes when saving. Unsaved
 * changes are reported to keepEntries, and a successful save leads back to the library.
 */
import { roundSave } from '@quasar/extras/material-icons-round'
import { reactive } from 'vue'
import type { CommPref, LearnTag } from '#contract/Learn'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { onContext } from '#app/Services/Menu/onContext'
import { useSearchAsTyped } from '#app/Services/UIKit/searchAsTyped'
import type { FloatingButton } from '#app/Services/UIKit/UI'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { saveTopics } from './newsletter'
import { tickSubTopic, tickTopic, topicChoice, type TopicRow } from './topicChoice'

/** How often the library's newsletter comes, and what it covers. */
export default function LearnMytopicsCtrl() {
  const choice = topicChoice()
  const isInView = useInView()
  let searchTerm: string | null = null
  let saveBtn: FloatingButton | undefined
  let isSaved = false

  const list: Load = useLoad('Learn\\GetLearnTopics', {
    params: () => ({ searchTerm }),
    cacheSeconds: 600,
    mask: false,
    onFailure: false,
    show(payload) {
      screen.learnTopics = choice.layOver(payload?.LearnTopics ?? [], searchTerm ?? '')
      // Only an empty selection is filled, so the result of a later search doesn't overwrite what
      // the member has picked. A missing preference reads as 'off'.
      screen.commPref.selection ||= payload?.CommPref === undefined ? 'off' : payload.CommPref
    },
  })
  const screen = reactive({
    list,
    learnTopics: undefined as TopicRow[] | undefined,
    commPref: { selection: '' as CommPref, isDirty: false },
    filterTopics: useSearchAsTyped(400, getLearnTopics),
    markCommPrefIsDirty() {
      screen.commPref.isDirty = true
      offerSave()
    },
    topicSubscriptionToggled({ topic }: TopicRow, isTicked: boolean) {
      tickTopic(topic, isTicked)
      offerSave()
    },
    childTopicSubscriptionToggled(child: LearnTag, { topic }: TopicRow, isTicked: boolean) {
      tickSubTopic(child, topic, isTicked)
      offerSave()
    },
    saveMyTopics,
  })

  keepEntries(() => !isSaved && (screen.commPref.isDirty || choice.changed().length > 0))
  onContext(() => getLearnTopics(searchTerm))
  return screen

  function getLearnTopics(text: string | null) {
    // Set before the load, because the list takes its parameters from this variable.
    searchTerm = text
    void list.load()
  }

  // On the phone the first change brings up the save button, and later changes find it there
  // already.
  function offerSave() {
    if (Environment.purpose === 'mobile')
      saveBtn ??= service('UI').actionButtonCreate(roundSave, 'var(--accent)', () => void saveMyTopics())
  }

  async function saveMyTopics() {
    const myTopics = choice.changed()
    const { selection, isDirty } = screen.commPref
    // With no changes there is nothing to send and the save counts as done. The preference goes
    // along only if it was touched.
    const isDone =
      !(myTopics.length || isDirty) || (await saveTopics({ myTopics, ...(isDirty && { commPref: selection }) }, { message: 'Saving...' }))
    // This has to come before the navigation, since the check given to keepEntries reads it. After
    // a failure it is false, and the entries are still held.
    isSaved = isDone
    // Who has left while the save was running isn't taken to the library.
    if (isDone && isInView()) await navigation.go('app.learn', {}, { reload: true })
  }
}
