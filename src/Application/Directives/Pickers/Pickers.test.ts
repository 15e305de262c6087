/*
 * Checks the typeahead's timing and choosing, the list of tags and the test for pictures. Fake
 * timers stand in for the typing delay, and searches are answered by hand, so that answers can
 * arrive late or out of order.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { isImage } from '../S3File/files'
import { tagChoices } from './choices'
import { useTypeahead } from './useTypeahead'

beforeEach(() => {
  vi.useFakeTimers()
  // Vitest runs the returned function after each test.
  return () => vi.useRealTimers()
})

function typeahead(takesExact = false) {
  const chosen = ref<string | null>('Maya')
  // Holds the resolver of each search by its text; its keys also show what was asked.
  const answers = new Map<string, (found: string[]) => void>()
  const search = (text: string) => new Promise<string[]>((resolve) => answers.set(text, resolve))
  const field = useTypeahead(chosen, { nameOf: (name) => name, search, minLength: 2, takesExact })
  const type = async (text: string, rest = 300) => {
    field.type(text)
    await vi.advanceTimersByTimeAsync(rest)
  }
  const answer = async (text: string, ...found: string[]) => {
    answers.get(text)!(found)
    // Advancing by 0 lets the code that awaits the answer run.
    await vi.advanceTimersByTimeAsync(0)
  }
  return { chosen, answers, field, type, answer }
}

test('a typeahead asks once typing rests, and drops a late answer to an older text', async () => {
  const { answers, field, type, answer } = typeahead()
  await type('a')
  // "a" is below the minimum length of 2, and 299 ms is just short of the 300 ms wait, so neither
  // is asked.
  await type('ad', 299)
  await type('ada')
  await type('ben')
  expect([...answers.keys()]).toEqual(['ada', 'ben'])
  await answer('ben', 'Ben')
  await answer('ada', 'Ada')
  expect(field).toMatchObject({ found: ['Ben'], loading: false })
})

test('the choice goes when the text no longer names it, and the text when the screen takes the choice away', async () => {
  const { chosen, field, type } = typeahead()
  expect(field.text).toBe('Maya')
  await type('May')
  expect([chosen.value, field.text]).toEqual([null, 'May'])
  field.choose('Ben')
  // Without this tick the watcher would see null before and after, and "Ben" would stay.
  await nextTick()
  chosen.value = null
  await nextTick()
  expect(field.text).toBe('')
})

test('a whole title chooses, and may be typed on', async () => {
  const { chosen, field, type, answer } = typeahead(true)
  await type('gyms ')
  await answer('gyms', 'Gyms with a pool', 'Gyms')
  // Names are compared trimmed, so the typed space survives the choice.
  expect([chosen.value, field.text]).toEqual(['Gyms', 'gyms '])
})

test.each([
  [['Ben Carver', 'Ben Carver Jr'], 'Ben Carver'],
  [['Ben Carver', 'BEN CARVER'], null],
  [['Ben Carver Jr'], null],
])('a field left before it has asked finds %j, and holds %s', async (found, taken) => {
  const { chosen, field, type, answer } = typeahead()
  // With no rest the delayed search is still pending; `leave` cancels it and asks itself.
  await type('ben carver', 0)
  void field.leave()
  await answer('ben carver', ...found)
  expect(chosen.value).toBe(taken)
})

test('at most 20 tags are offered, a new one first and only where it is allowed', () => {
  const tags = Array.from({ length: 30 }, (_, index) => `Depot ${index}`)
  expect(tagChoices(tags, 'POT', false)).toEqual(tags.slice(0, 20))
  // The typed text is trimmed to "t 29", which is also found inside "Depot 29".
  expect(tagChoices(tags, ' t 29', true)).toEqual(['t 29', 'Depot 29'])
  expect(tagChoices(tags, 'depot 29', true)).toEqual(['Depot 29'])
})

test('a picture is told by the extension of its path', () => {
  expect(['/a.PNG?v=2', '/a.svg#top', '/a.pdf?name=b.png', '/png'].map(isImage)).toEqual([true, true, false, false])
})
