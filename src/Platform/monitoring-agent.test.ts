/*
 * Runs the agent as the plain script it is, against a stubbed fetch and beacon, then checks what
 * it reports and which requests carry its trace.
 */
import { expect, test, vi } from 'vitest'

test('the agent sends what was reported when the page is left, and traces requests to its own origin alone', async () => {
  const fetched = vi.fn()
  const sent = vi.fn()
  // Has to come before the import: the agent wraps the fetch that it finds while loading.
  vi.stubGlobal('fetch', fetched)
  vi.stubGlobal('MONITORING', { account: '1', agent: '2', application: '3', ingestKey: 'abcdef0123', collector: 'collector.test' })
  Object.assign(navigator, { sendBeacon: sent })
  // @ts-expect-error -- a plain script, which exports nothing
  await import('./monitoring-agent')

  window.MonitoringAgent!.noticeError(new Error('broken'), { extra: null })
  window.MonitoringAgent!.addPageAction('mainCtrlStart', { retries: 3 })
  // Sends at once what would otherwise wait for the five-second timer.
  document.dispatchEvent(new Event('visibilitychange'))
  const [address, body] = sent.mock.lastCall as [string, string]
  expect(address).toBe('https://collector.test/reports')
  expect(JSON.parse(body)).toMatchObject({
    trustKey: '1',
    reports: [{ name: 'Error: broken' }, { name: 'mainCtrlStart', attributes: { retries: 3 } }],
  })

  await Promise.all([window.fetch('/ajax', { headers: { accept: 'text' } }), window.fetch('https://collector.test/reports')])
  expect(new Headers(fetched.mock.calls[0]![1].headers).get('traceparent')).toMatch(/^00-[0-9a-f]{32}-[0-9a-f]{16}-01$/)
  // The second call went to another origin, so its missing options are passed on untouched.
  expect(fetched.mock.calls[1]![1]).toBeUndefined()
})
