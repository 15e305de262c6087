/*
 * Edits one item of the library: its fields, its topics, its image and the quiz it may lead to.
 * `useEditor` holds the record and is given the check and the upload, while the topic tree loads
 * separately. The quiz preview belongs to the current `QuizID`: a change of the id clears it, and
 * `editQuiz` fetches it anew to learn where to go.
 */
import { reactive, shallowRef, toRef, watch } from 'vue'
import { useEditor } from '#app/Controllers/Workstation/useEditor'
import { maskedCall, notLoaded } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { FileManager } from '#app/Utility/records'
import type { PayloadOf } from '#contract/endpoints'
import { neededFor, type LearnContentRecord, type LearnTag } from '#contract/Learn'
import { onReturn, useInView } from '#framework/lifetime'
import { navigation } from '#framework/navigation'
import { stateParams } from '#framework/screens'

const names = { VideoURL: 'a video URL', ToolEmbed: 'an embed code', QuizID: 'the SurveyID of its quiz' }

/**
 * Returns nothing for an item that can be saved. Text of spaces only counts as missing, and a type
 * without an entry in `neededFor` needs just the headline and the type.
 */
function complaint(item: LearnContentRecord) {
  if (!item.Headline?.trim() || !item.Type) return 'An item needs a headline and a type.'
  const needed = neededFor[item.Type]
  if (needed && !item[needed]?.trim()) return `An item of this type needs ${names[needed]}.`
}

export default function LearnContentItemCtrl() {
  const { LearnContentID } = stateParams()
  const isInView = useInView()
  const manager = reactive<FileManager>({})
  // `newImgUpload` is a ref into `manager`, so a file set through either is seen by both the page
  // and the editor's upload.
  const vm = reactive({ uploadNew: false, newImgUpload: toRef(manager, 'newFile') })
  const preview = shallowRef<PayloadOf<'Workstation\\CheckQuiz'>>()
  const learnContentTags = shallowRef<LearnTag[]>()
  const topics = useLoad('Workstation\\LearnContentTags', { mask: false, show: (tree) => (learnContentTags.value = tree) })

  const editor = useEditor('LearnContent', {
    blank: () => ({ LearnTags: [] }),
    complaint,
    files: [{ manager, upload: { kind: 'LearnContent', into: 'ImageURL' } }],
    changes: ['libraryChanged'],
  })
  // Asserts that the record is there, so call it, and whatever uses it, only once the editor has
  // loaded.
  const item = () => editor.form.record!
  const isSelected = ({ LearnTagID }: LearnTag) => item().LearnTags.some((each) => each.LearnTagID === LearnTagID)

  watch(
    () => vm.newImgUpload,
    (file) => file || (vm.uploadNew = false),
  )
  // With the sync flush the old preview is gone before the next statement runs, and no later flush
  // can wipe a preview fetched for the new id.
  watch(
    () => editor.form.record?.QuizID,
    () => (preview.value = undefined),
    { flush: 'sync' },
  )
  // The quiz has been edited meanwhile, and perhaps the item too.
  onReturn(() => {
    if (!editor.isNew) void editor.load.load()
    if (preview.value) void previewQuiz()
  })
  void topics.load()

  return { editor, vm, preview, topics, learnContentTags, isSelected, updateTag, previewQuiz, editQuiz, dropUpload }

  function dropUpload() {
    Object.assign(vm, { uploadNew: false, newImgUpload: null })
  }

  function updateTag(topic: LearnTag) {
    const { LearnTagID, Tag, Slug } = topic
    // Builds a new list in either case. With topics 1 and 2 chosen, a click on 2 leaves 1, and a
    // click on 3 gives 1, 2, 3.
    const others = item().LearnTags.filter((each) => each.LearnTagID !== LearnTagID)
    item().LearnTags = isSelected(topic) ? others : [...others, { LearnTagID, Tag, Slug }]
  }

  async function previewQuiz() {
    const QuizID = item().QuizID!
    // Asked again after the reply: an answer for a quiz that was since replaced, or for a screen
    // out of view, must not become the preview.
    const isWanted = () => isInView() && item().QuizID === QuizID
    const reply = await maskedCall('Workstation\\CheckQuiz', { QuizID }, { onFailure: notLoaded, isWanted })
    return isWanted() ? (preview.value = (reply?.success && reply.payload) || undefined) : undefined
  }

  async function editQuiz() {
    const quiz = await previewQuiz()
    if (quiz) await navigation.go('workstation.surveys.edit', { surveyIDLong: quiz.SurveyIDLong, LearnContentID }, { keepsScreen: true })
  }
}
