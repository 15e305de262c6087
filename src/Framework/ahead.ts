import { fetchAhead } from './chunks'
import { on } from './events'
import { elements, findController } from './modules'
import { states } from './states'

/** Once the first screen is up, the code of all others is fetched in idle time: none of them waits for the network later. */
export function fetchScreensAhead() {
  const off = on('viewAfterEnter', () => {
    off()
    const views = [...states.values()].flatMap(({ record }) => Object.values(record.views ?? {}))
    const lazy = views.flatMap(({ template, controller }) => [template, controller && findController(controller)])
    const ofElements = [...elements()].map(([, element]) => element.template)
    void fetchAhead([...lazy, ...ofElements].filter((load) => !!load))
  })
}
