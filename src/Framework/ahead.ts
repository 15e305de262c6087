import { fetchAhead } from './chunks'
import { on } from './events'
import { elements, findController } from './modules'
import { states } from './states'

/** The first screen's own calls and pictures go first. */
const headStart = 1500

/** Once the first screen is up, the code of all others is fetched in idle time, but for heavy libraries. */
export function fetchScreensAhead() {
  const off = on('viewAfterEnter', () => {
    off()
    const views = [...states.values()].flatMap(({ record }) => Object.values(record.views ?? {}))
    const lazy = views.flatMap(({ template, controller }) => [template, controller && findController(controller)])
    const ofElements = [...elements()].map(([, element]) => element.template)
    setTimeout(
      fetchAhead,
      headStart,
      [...lazy, ...ofElements].filter((load) => !!load),
    )
  })
}
