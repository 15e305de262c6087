/*
 * Pins down the shared routines: how versions compare, what counts as empty and where reports go.
 * The report test changes `window` and `Environment` as it goes, so its steps depend on their
 * order.
 */
import { expect, test, vi } from 'vitest'
import { utility } from './Utility'

// Parts compare as numbers, so 13 beats 2; as text "13" sorts before "2" and the sign turns. A
// longer version wins unless `zeroExtend` evens out the lengths. A part that is no number, or a
// missing version, gives NaN.
test.each([
  ['7.6.13', '7.6.2', {}, 1],
  ['7.6.13', '7.6.2', { lexicographical: true }, -1],
  ['1.0', '1', {}, 1],
  ['1.0', '1', { zeroExtend: true }, 0],
  ['1', '1.0', {}, -1],
  ['07', '7', {}, 0],
  ['7.6-beta', '7', {}, NaN],
  ['7', undefined, {}, NaN],
])('version %s against %s with %o gives %d', (first, second, options, result) => {
  // `toBe` compares with `Object.is`, so an expected NaN matches.
  expect(utility.VersionCompare(first, second, options)).toBe(result)
})

test('empty is what holds nothing, not what counts as false', () => {
  // The last record counts as empty because functions and undefined members are not counted.
  const empty = [null, undefined, '', [], [null, undefined], {}, { open() {}, name: undefined }]
  // The invalid date is kept out by its `toJSON`, and the file of no bytes by being a `Blob`. A
  // null member fills a record, though a null element doesn't fill a list.
  const filled = [0, false, ' ', [0], [''], { name: null }, new Date(NaN), new File([], 'empty.txt')]
  expect(empty.map(utility.IsEmpty)).not.toContain(false)
  expect(filled.map(utility.IsEmpty)).not.toContain(true)
})

test('reports reach the monitoring agent, and never fail toward their caller', () => {
  // Keeps the expected error out of the test's output, and records it for the last check.
  const console = vi.spyOn(globalThis.console, 'error').mockImplementation(() => {})
  const agent = { addPageAction: vi.fn(), noticeError: vi.fn() }
  window.MonitoringAgent = agent
  Environment.purpose = 'mobile'
  utility.Log('signin', 'done')
  expect(agent.addPageAction).toHaveBeenCalledWith('signin', expect.objectContaining({ message: 'done', appVersion: '7.6.13', extra: null }))

  // From here on the agent itself fails; `Log` must swallow that and pass the error to
  // `noticeError`.
  agent.addPageAction.mockImplementation(() => {
    throw new Error('agent down')
  })
  utility.Log('signin', 'done')
  expect(agent.noticeError).toHaveBeenCalledWith(new Error('agent down'), undefined)

  Environment.purpose = 'test'
  // With the agent gone, the report has to land in the console with its arguments unchanged.
  delete window.MonitoringAgent
  utility.Error('lost', { id: 7 })
  expect(console).toHaveBeenLastCalledWith('lost', { id: 7 })
})
