import { reactive, shallowRef } from 'vue'
import { useEditor } from '#app/Controllers/Workstation/useEditor'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { ChallengeStrategy, ChallengeStrategyChallenge } from '#contract/ChallengeStrategies'
import type { ChallengeTemplateChoice } from '#contract/ChallengeTemplates'

type Entry = ChallengeStrategyChallenge & { htmlHidden?: boolean }
type Edited = Omit<ChallengeStrategy, 'ChallengeStrategyChallenges'> & { ChallengeStrategyChallenges: Entry[] }

export default function ChallengeStrategyItemCtrl() {
  const challengeTemplates = shallowRef<Record<string, ChallengeTemplateChoice>>()
  const templates = useLoad('Workstation\\ChallengeTemplateChoices', { show: (all) => (challengeTemplates.value = all) })
  const data = reactive({ currentChallengeTemplate: null as ChallengeTemplateChoice | null })

  const editor = useEditor<'ChallengeStrategy', Edited>('ChallengeStrategy', {
    blank: () => ({ ChallengeStrategyChallenges: [] }),
    isComplete: ({ Name }) => !!Name?.trim(),
    toServer: (strategy) => ({
      ...strategy,
      ChallengeStrategyChallenges: strategy.ChallengeStrategyChallenges.map((entry) => ({ ...entry, htmlHidden: undefined })),
    }),
  })
  const entries = () => editor.form.record!.ChallengeStrategyChallenges
  const placeOf = (id: number) => entries().findIndex((entry) => entry.ChallengeTemplateID === id)

  void templates.load()
  return {
    editor,
    templates,
    challengeTemplates,
    data,
    isBarred: ({ ChallengeTemplateID, ChallengeID }: ChallengeTemplateChoice) => !ChallengeID || placeOf(ChallengeTemplateID) >= 0,
    toggleHtml: (entry: Entry) => (entry.htmlHidden = !entry.htmlHidden),
    RemoveChallenge: (id: number) => entries().splice(placeOf(id), 1),

    AddChallenge({ ChallengeTemplateID }: ChallengeTemplateChoice) {
      entries().push({ ChallengeTemplateID, DescriptionHTML: '' })
      data.currentChallengeTemplate = null
    },
  }
}
