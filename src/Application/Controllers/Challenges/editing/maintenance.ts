import { asText } from '#app/Services/UIKit/asText'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall, unanswered } from '#app/Services/UIKit/maskedCall'
import { capitalizeFirstLetter } from '#app/Utility/texts'
import type { EditedChallenge } from '#contract/ChallengeEditing'
import type { Challenge } from '#contract/Challenges'
import type { ParamsOf } from '#contract/endpoints'
import { formatDate } from '#framework/dates'
import { useLeave } from '#framework/leave'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { root } from '#framework/root'
import { deleteChallenge } from '../changes'
import type { CommonChallengeCtrl } from '../CommonChallengeCtrl'
import { dayPattern } from './schedule'

type PlanAction = `Challenges\\ChallengePlan${'Create' | 'Duplicate' | 'Delete'}`

/** What the editor does on the server at once, without a save. */
export function useMaintenance(common: ReturnType<typeof CommonChallengeCtrl>, editing: { challenge?: EditedChallenge }) {
  const ui = service('UI')
  const isInView = useInView()
  const leave = useLeave()
  const duplicate = createDraft()
  const triggerRun = createDraft()
  const deletion = createDraft()
  const stored = () => common.challenge!
  const named = () => ({ challengeID: stored().ChallengeID })
  const whenDone = () => `You will receive an email at ${asText(root.RootData?.RealIndividual?.Email ?? '')} once it's done`

  const listOf = ({ Type }: Challenge) => (Type === 'goal' ? 'app.goals' : 'app.challenges')

  /** Each press has a key of its own: after a lost reply the editor shows what became of the last. */
  async function changePlans<Name extends PlanAction>(endpoint: Name, params: ParamsOf<Name>, onDone?: () => void) {
    const reply = await maskedCall<PlanAction>(endpoint, params, {
      draft: createDraft(),
      changes: ['challengesChanged'],
      findOut: common.refresh,
    })
    if (!reply?.success || !reply.payload) return
    onDone?.()
    common.receive(reply.payload.Challenge)
  }

  return {
    ChallengePlanCreate: () => changePlans('Challenges\\ChallengePlanCreate', named()),
    ChallengePlanDuplicate: (challengePlanID: number) => changePlans('Challenges\\ChallengePlanDuplicate', { challengePlanID }),

    async ChallengePlanDelete(challengePlanID: number) {
      const plan = stored().ChallengePlans.find((each) => each.ChallengePlanID === challengePlanID)
      const [start, end] = [plan?.StartDate, plan?.EndDate].map((date) => formatDate(date, dayPattern))
      const span = end ? `that runs from ${start} to ${end}` : `that starts on ${start}`
      const question = `Delete the part ${span}? Its rules, messages and points go with it.`
      if (!(await ui.Confirm(question, 'Delete ChallengePlan'))) return
      // What was typed in it goes too, and isn't told as lost by a colleague's doing.
      const forget = () => {
        const { challenge } = editing
        if (challenge) challenge.ChallengePlans = challenge.ChallengePlans.filter((each) => each.ChallengePlanID !== challengePlanID)
      }
      await changePlans('Challenges\\ChallengePlanDelete', { challengePlanID }, forget)
    },

    async ChallengeDuplicate(teams: boolean) {
      const { Type } = stored()
      if (!(await ui.Confirm(`Are you sure you want to duplicate this ${Type}?`, `Duplicate ${capitalizeFirstLetter(Type)}`))) return
      const reply = await maskedCall(
        'Challenges\\ChallengeDuplicate',
        { ...named(), teams },
        {
          draft: duplicate,
          changes: ['challengesChanged'],
          onFailure: unanswered('Please look at the list before you duplicate it again.'),
        },
      )
      const copy = reply?.success && reply.payload?.Challenge
      if (!copy) return
      if (isInView()) await navigation.go(listOf(copy), {}, { reload: true })
      ui.ShowAlert(`${copy.Type === 'goal' ? 'Goal' : 'Challenge'} Duplicated with ID: ${copy.ChallengeID} - ${copy.ChallengeIDLong}`)
    },

    async ChallengeDelete() {
      const challenge = stored()
      const { Type, ChallengeIDLong: challengeIDLong, Competitors, EndDate, ServerDate, FiresSystemEvents } = challenge
      const participants = Competitors === 1 ? '1 participant' : `${Competitors.toLocaleString()} participants`
      // Who has won one that is over keeps the credit.
      const isOver = !!EndDate && EndDate <= ServerDate
      const lost = FiresSystemEvents && !isOver ? 'results, and credit that has not been paid out yet,' : 'results'
      const loss = Competitors && Type !== 'goal' ? ` It has ${participants}. Their ${lost} go with it, and they get no message.` : ''
      if (!(await ui.Confirm(`Are you sure you want to delete this ${Type}?${loss}`, `Delete ${capitalizeFirstLetter(Type)}`))) return
      const sorry = `Sorry! There was a problem deleting this ${Type}! `
      if (await deleteChallenge(challengeIDLong, `Deleting ${Type}...`, sorry, deletion))
        await leave(listOf(challenge), {}, { reload: true })
    },

    async ChallengeRecalculate() {
      const reply = await maskedCall('Challenges\\ChallengeRecalculate', named(), { draft: createDraft(), changes: ['challengesChanged'] })
      if (reply?.success) ui.ShowAlert(`Your challenge recalculation has been scheduled. ${whenDone()}.`)
    },

    async AdminTriggersChallenge() {
      if (!(await ui.Confirm('Are you sure you want to run triggers for this challenge?', 'Challenge Triggers'))) return
      const reply = await maskedCall('Challenges\\AdminTriggersChallenge', named(), { draft: triggerRun })
      if (reply?.success) ui.ShowAlert(`Your Trigger run has been scheduled. ${whenDone()}`)
    },
  }
}
