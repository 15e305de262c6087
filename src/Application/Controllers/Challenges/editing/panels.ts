import { computed } from 'vue'
import { useScreen } from '#framework/screens'
import type { ChallengeWizard } from '../ChallengeCreateCtrl'
import type { ChallengeEditor } from '../EditChallengeCtrl'

/** For a panel that is both a tab of the editor and a step of the wizard: one of `editor` and `wizard` is there. */
export function usePanel() {
  const screen = useScreen<ChallengeEditor | ChallengeWizard>()
  const wizard = 'pagestep' in screen ? screen : undefined
  return {
    screen,
    wizard,
    editor: 'pagestep' in screen ? undefined : screen,
    challenge: computed(() => screen.challenge!),
    helpOf: (key: string) => `challenge-${wizard ? 'create' : 'edit'}-${key}`,
  }
}
