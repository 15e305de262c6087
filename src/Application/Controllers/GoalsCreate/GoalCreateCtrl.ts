import { reactive } from 'vue'
import { onContext } from '#app/Services/Menu/onContext'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import type { GoalTemplate } from '#contract/Goals'
import { on } from '#framework/events'
import { navigation } from '#framework/navigation'
import { inSlides, rewardRange, shortFormat } from './offers'

export interface OfferedTemplate extends GoalTemplate {
  AccomplishValueRange?: string
}

/** The templates from which a goal can be started. */
export default function GoalCreateCtrl() {
  const templates: Load = useLoad('Goals\\GoalTemplates', {
    errorScreen: true,
    cacheSeconds: 600,
    show: (reply) => show(reply?.Templates ?? {}),
  })
  const screen = reactive({
    templates,
    templatesPerSlide: Environment.purpose === 'mobile' ? 2 : 4,
    /** The slides of each category; nothing until the first reply. */
    templateGroups: undefined as Record<string, OfferedTemplate[][]> | undefined,
    ChooseTemplate: ({ GoalTemplateIDLong }: GoalTemplate) =>
      void navigation.go('app.goalscreatenew', { goalTemplateIDLong: GoalTemplateIDLong }),
  })
  onContext(templates.load)
  // The reply to a start may come after the member has gone back.
  on('challengesChanged', templates.load)
  return screen

  function show(categories: Record<string, GoalTemplate[]>) {
    const offer = (template: GoalTemplate) => ({ ...template, AccomplishValueRange: rewardRange(template, shortFormat()) })
    screen.templateGroups = Object.fromEntries(
      Object.entries(categories).map(([name, list]) => [name, inSlides(list.map(offer), screen.templatesPerSlide)]),
    )
  }
}
