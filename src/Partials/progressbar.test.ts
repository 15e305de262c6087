/*
 * Mounts the progress bar in an element of its own for each test and checks the inline styles it
 * ends up with. The sanitiser is loaded once, before any test draws.
 */
import { Quasar } from 'quasar'
import { createApp, h, nextTick, reactive } from 'vue'
import { beforeAll, expect, test } from 'vitest'
import type { ProgressBarProps } from '#app/Directives/ProgressBar/progressBarCtrl'
import { loadCleaner } from '#app/Directives/ServerHtml/sanitise'
import ProgressBar from './progressbar.vue'

beforeAll(async () => void (await loadCleaner()))

function draw(props: ProgressBarProps) {
  const place = document.createElement('div')
  const app = createApp(() => h(ProgressBar, props))
  app.use(Quasar, { config: {} }).mount(place)
  // Searches anew at each call, so it also sees later redraws; undefined when nothing matches.
  const style = (selector: string) => place.querySelector<HTMLElement>(selector)?.style
  return { place, style }
}

// The fill is the value's share of the range: 75 between 50 and 100 is 25 of 50, so 50%. An empty
// range must give 0%.
test.each<[ProgressBarProps, string]>([
  [{ value: 0, maxValue: 200 }, '0%'],
  [{ value: '50 steps', maxValue: '200' }, '25%'],
  [{ value: 75, minValue: 50, maxValue: 100 }, '50%'],
  [{ value: 300, maxValue: 200 }, '100%'],
  [{ value: 3, maxValue: 0 }, '0%'],
])('%o fills %s', (props, width) => {
  expect(draw(props).style('.fill')!.width).toBe(width)
})

test('a second value follows the first, and a new colour alone draws nothing anew', async () => {
  const props = reactive<ProgressBarProps>({
    value: 50,
    maxValue: 200,
    color: 'red',
    secondaryValue: 250,
    secondaryColor: 'green',
    formattedMaxValue: '<b>200</b>',
  })
  const { place, style } = draw(props)
  // The first value takes 50 of 200, so 250 is cut to the 75% that remain.
  expect([style('.locked')!.left, style('.locked')!.width]).toEqual(['25%', '75%'])
  expect(place.querySelector('b')!.textContent).toBe('200')

  props.color = 'blue'
  await nextTick()
  // The new colour shows only once another prop, here the second value, causes a redraw.
  expect(style('.fill')!.background).toBe('red')
  props.secondaryValue = ''
  await nextTick()
  expect(style('.fill')!.background).toBe('blue')
  expect(style('.locked')).toBeUndefined()
})
