/*
 * Loads the levels of one template, keeps the member's choice of level and start day, and creates
 * the goal from them. The reply goes to show, which fills the screen and picks a level; StartGoal
 * then checks the entries, sends them and opens the new goal. The selected ID is the shared state:
 * level and accomplishValue are computed from it and the loaded goals.
 */
import { computed, reactive } from 'vue'
import { onContext } from '#app/Services/Menu/onContext'
import { createDraft } from '#app/Services/UIKit/draft'
import { maskedCall } from '#app/Services/UIKit/maskedCall'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { getShortFormattedAmount } from '#app/Utility/numbers'
import type { GoalLevel, GoalTemplate } from '#contract/Goals'
import { serverDay, startOfDay } from '#framework/dates'
import { useInView } from '#framework/lifetime'
import { service } from '#framework/modules'
import { navigation } from '#framework/navigation'
import { stateParams } from '#framework/screens'
import { defaultLevel, entryFault, shortFormat } from './offers'

/** A template's levels, and the start of a goal from one of them. */
export default function GoalCreateNewCtrl() {
  const { goalTemplateIDLong = '' } = stateParams<{ goalTemplateIDLong: string }>()
  const isInView = useInView()
  const levels: Load = useLoad('Goals\\GoalsForTemplate', {
    errorScreen: true,
    params: () => ({ goalTemplateIDLong }),
    cacheSeconds: 600,
    show,
  })
  const draft = createDraft()
  let isStarting = false

  const screen = reactive({
    levels,
    template: undefined as GoalTemplate | undefined,
    goals: [] as GoalLevel[],
    data: { selectedGoal: undefined as string | undefined, start: startOfDay().toDate() as Date | null },
    level: computed((): GoalLevel | undefined => screen.goals.find((each) => each.ChallengeIDLong === screen.data.selectedGoal)),
    accomplishValue: computed((): string => {
      // Without a level, Number gives NaN, which is falsy like 0, so the value reads as an empty
      // text.
      const [amount, format] = [Number(screen.level?.AccomplishValue), shortFormat()]
      return amount && format ? getShortFormattedAmount(amount, format) : ''
    }),

    // Without a template there is nothing to load, and the list of templates replaces this screen
    // in the history.
    GetGoalsForTemplate: () => void (goalTemplateIDLong ? levels.load() : navigation.go('app.goalscreate', {}, { replace: true })),
    StartGoal,
    onBack: () => void navigation.go('app.goalscreate'),
    EditTemplate: (challengeIDLong: string) => void navigation.go('app.challenges.edit', { challengeIDLong }),
  })
  onContext(screen.GetGoalsForTemplate)
  return screen

  function show(reply?: { Template: GoalTemplate; Goals: GoalLevel[] }) {
    screen.template = reply?.Template
    screen.goals = reply?.Goals ?? []
    // The goals have to be set first, since level looks the selection up in them. A reload thus
    // keeps the member's choice while that level still exists, and falls back to the default
    // otherwise.
    if (!screen.level) screen.data.selectedGoal = defaultLevel(screen.goals)?.ChallengeIDLong
  }

  async function StartGoal() {
    const { selectedGoal, start } = screen.data
    const fault = entryFault(selectedGoal, start)
    if (fault) return service('UI').ShowAlert(fault)
    if (isStarting) return
    // Set before the first wait, so a second tap during the call doesn't create a second goal.
    isStarting = true
    const reply = await maskedCall(
      'Goals\\CreateGoalAndJoin',
      { refChallengeIDLong: selectedGoal!, startDate: serverDay(start) },
      { draft, changes: ['challengesChanged'] },
    )
    // The member may have left during the call; then the goal exists, but the screen they are on
    // now stays. The flag is released after the opening, so taps in between start nothing.
    if (reply?.success && isInView()) await service('UI').masked(() => open(reply.payload!.Goal.ChallengeIDLong))
    isStarting = false
  }
}

/** The goal takes this screen's place in the history, so that Back doesn't lead to a second start. */
function open(challengeIDLong: string) {
  return navigation.go(
    'app.goal',
    { challengeIDLong, ...(Environment.purpose === 'mobile' && { noback: 'true' }) },
    { reload: true, replace: true },
  )
}
