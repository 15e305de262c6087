// The build puts this script into the main page, ahead of all others, and names the deployment's service in it.
// It therefore imports nothing.

declare const MONITORING: { account: string; agent: string; application: string; ingestKey: string; collector: string }

{
  const hex = (bytes: number) =>
    Array.from(crypto.getRandomValues(new Uint8Array(bytes)), (byte) => byte.toString(16).padStart(2, '0')).join('')
  const trace = hex(16)
  const session = /(?:^|; )monitoring=(\w+)/.exec(document.cookie)?.[1] ?? hex(16)
  document.cookie = `monitoring=${session}; path=/; samesite=lax`

  let reports: object[] = []
  const report = (kind: string, name: string, attributes = {}) => {
    if (!reports.length) setTimeout(send, 5000)
    reports.push({ kind, name, attributes, time: Date.now() })
  }
  const send = () => {
    if (!reports.length) return
    const { collector, ...identifiers } = MONITORING
    navigator.sendBeacon(
      `https://${collector}/reports`,
      JSON.stringify({ ...identifiers, trustKey: MONITORING.account, session, trace, reports }),
    )
    reports = []
  }
  document.addEventListener('visibilitychange', send)

  window.MonitoringAgent = {
    addPageAction: (name, attributes) => report('action', name, attributes),
    noticeError: (error, attributes) =>
      report('error', error instanceof Error ? `${error.name}: ${error.message}` : String(error), {
        ...attributes,
        stack: error instanceof Error ? error.stack : undefined,
      }),
  }

  // The server finds its part of a request by the trace. Another origin would first have to allow the header.
  const plainFetch = window.fetch
  window.fetch = (input, init) => {
    const request = input instanceof Request ? input : undefined
    if (new URL(request?.url ?? String(input), document.baseURI).origin !== window.location.origin) return plainFetch(input, init)
    const headers = new Headers(init?.headers ?? request?.headers)
    headers.set('traceparent', `00-${trace}-${hex(8)}-01`)
    return plainFetch(input, { ...init, headers })
  }
}
