import { reactive, shallowRef, toRef, watch } from 'vue'
import { useItemPlace } from '#app/Controllers/Workstation/places'
import { useEditor } from '#app/Controllers/Workstation/useEditor'
import { copyOf, withChanges } from '#app/Services/Forms/changes'
import { maskedCall, notLoaded } from '#app/Services/UIKit/maskedCall'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { FileManager } from '#app/Utility/records'
import type { PayloadOf } from '#contract/endpoints'
import { neededFor, type LearnContentRecord, type LearnTag } from '#contract/Learn'
import { useInView } from '#framework/lifetime'
import { navigation } from '#framework/navigation'
import { parked, unpark } from './parked'

const isComplete = (item: LearnContentRecord) =>
  !!item.Type && (['Headline', neededFor[item.Type]] as const).every((field) => !field || item[field]?.trim())

export default function LearnContentItemCtrl() {
  const { id } = useItemPlace()
  const isInView = useInView()
  const manager = reactive<FileManager>({})
  const vm = reactive({ uploadNew: false, newImgUpload: toRef(manager, 'newFile') })
  const preview = shallowRef<PayloadOf<'Workstation\\CheckQuiz'>>()
  const learnContentTags = shallowRef<LearnTag[]>()
  const topics = useLoad('Workstation\\LearnContentTags', { mask: false, show: (tree) => (learnContentTags.value = tree) })

  const editor = useEditor('LearnContent', {
    blank: () => ({ LearnTags: [] }),
    isComplete,
    files: [{ manager, upload: { kind: 'LearnContent', into: 'ImageURL' } }],
    changes: ['libraryChanged'],
  })
  const item = () => editor.form.record!
  const isSelected = ({ LearnTagID }: LearnTag) => item().LearnTags.some((each) => each.LearnTagID === LearnTagID)

  const resumed = unpark(id)
  if (resumed) watch(() => editor.form.record, resume, { immediate: true })
  watch(
    () => vm.newImgUpload,
    (file) => file || (vm.uploadNew = false),
  )
  watch(
    () => editor.form.record?.QuizID,
    () => (preview.value = undefined),
    { flush: 'sync' },
  )
  void topics.load()

  return { editor, vm, preview, topics, learnContentTags, isSelected, updateTag, previewQuiz, editQuiz, dropUpload }

  function resume(record?: LearnContentRecord) {
    if (!record) return
    // A colleague may have saved it meanwhile.
    Object.assign(record, withChanges(record, resumed!.loaded, resumed!.record))
    Object.assign(vm, { uploadNew: !!resumed!.newImgUpload, newImgUpload: resumed!.newImgUpload })
    void previewQuiz()
  }

  function dropUpload() {
    Object.assign(vm, { uploadNew: false, newImgUpload: null })
  }

  function updateTag(topic: LearnTag) {
    const { LearnTagID, Tag, Slug } = topic
    const others = item().LearnTags.filter((each) => each.LearnTagID !== LearnTagID)
    item().LearnTags = isSelected(topic) ? others : [...others, { LearnTagID, Tag, Slug }]
  }

  async function previewQuiz() {
    const QuizID = item().QuizID!
    const isWanted = () => isInView() && item().QuizID === QuizID
    const reply = await maskedCall('Workstation\\CheckQuiz', { QuizID }, { onFailure: notLoaded, isWanted })
    return isWanted() ? (preview.value = (reply?.success && reply.payload) || undefined) : undefined
  }

  async function editQuiz() {
    const quiz = await previewQuiz()
    if (!quiz) return
    parked.value = { id, loaded: editor.form.loaded!, record: copyOf(item()), newImgUpload: vm.newImgUpload }
    await navigation.go('workstation.surveys.edit', { surveyIDLong: quiz.SurveyIDLong })
  }
}
