/*
 * Backs the screen for editing a strategy, which is a named, ordered set of challenge templates
 * with a description each. The templates to choose from load apart from the record. Whether a
 * description is folded away is kept on the entries themselves, so it is carried over into the
 * reloaded record and removed before saving.
 */
import { reactive, shallowRef } from 'vue'
import { useEditor, type Editor } from '#app/Controllers/Workstation/useEditor'
import { useLoad } from '#app/Services/UIKit/useLoad'
import type { ChallengeStrategy, ChallengeStrategyChallenge } from '#contract/ChallengeStrategies'
import type { ChallengeTemplateChoice } from '#contract/ChallengeTemplates'

type Entry = ChallengeStrategyChallenge & { htmlHidden?: boolean }
type Edited = Omit<ChallengeStrategy, 'ChallengeStrategyChallenges'> & { ChallengeStrategyChallenges: Entry[] }

export default function ChallengeStrategyItemCtrl() {
  const challengeTemplates = shallowRef<Record<string, ChallengeTemplateChoice>>()
  const templates = useLoad('Workstation\\ChallengeTemplateChoices', { show: (all) => (challengeTemplates.value = all) })
  const data = reactive({ currentChallengeTemplate: null as ChallengeTemplateChoice | null })

  const withEntries = (strategy: Edited, change: (entry: Entry) => Entry) => ({
    ...strategy,
    ChallengeStrategyChallenges: strategy.ChallengeStrategyChallenges.map(change),
  })
  const editor: Editor<Edited> = useEditor<'ChallengeStrategy', Edited>('ChallengeStrategy', {
    // The entries are mapped on both ways through the editor, so a new strategy needs an array
    // from the start.
    blank: () => ({ ChallengeStrategyChallenges: [] }),
    complaint: ({ Name }) => !Name?.trim() && 'A strategy needs a name.',
    // What is folded away stays so after a save.
    toForm: (stored) =>
      withEntries(stored, (entry) => ({ ...entry, htmlHidden: entries()[placeOf(entry.ChallengeTemplateID)]?.htmlHidden })),
    // Folding is a matter of this screen alone and isn't part of the strategy.
    toServer: (edited) => withEntries(edited, (entry) => ({ ...entry, htmlHidden: undefined })),
  })
  // `toForm` uses this and `placeOf`, so it must not run before both constants are set. While no
  // record is there, the result is an empty array.
  const entries = () => editor.form.record?.ChallengeStrategyChallenges ?? []
  // Gives -1 for a template that has no entry. On the first load `toForm` therefore finds no
  // earlier state, and the entry starts unfolded.
  const placeOf = (id: number) => entries().findIndex((entry) => entry.ChallengeTemplateID === id)

  void templates.load()
  return {
    editor,
    templates,
    challengeTemplates,
    data,
    // A template can't be added if it has no challenge or is in the strategy already.
    isBarred: ({ ChallengeTemplateID, ChallengeID }: ChallengeTemplateChoice) => !ChallengeID || placeOf(ChallengeTemplateID) >= 0,
    toggleHtml: (entry: Entry) => (entry.htmlHidden = !entry.htmlHidden),
    RemoveChallenge: (id: number) => entries().splice(placeOf(id), 1),

    AddChallenge({ ChallengeTemplateID }: ChallengeTemplateChoice) {
      // The new entry goes to the end with an empty description, and the picker is cleared for the
      // next choice.
      entries().push({ ChallengeTemplateID, DescriptionHTML: '' })
      data.currentChallengeTemplate = null
    },
  }
}
