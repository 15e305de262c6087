export type Attributes = Record<string, unknown>

/** The monitoring agent that the main page may have started. */
export interface MonitoringAgent {
  addPageAction(name: string, attributes?: Attributes): void
  noticeError(error: unknown, attributes?: Attributes): void
}

declare global {
  interface Window {
    MonitoringAgent?: MonitoringAgent
  }
}

export function reportAction(name: string, attributes: Attributes) {
  window.MonitoringAgent?.addPageAction(name, attributes)
}

/** Sends an error notice. Without an agent, and while developing, the error shows in the developer console. */
export function reportError(error: unknown, attributes?: Attributes) {
  const agent = window.MonitoringAgent
  agent?.noticeError(error, attributes)
  if (!agent || import.meta.env.DEV) console.error(error, ...(attributes?.extra ? [attributes.extra] : []))
}

/** For what nobody caught: it goes to the monitoring service, and while developing to the console too. Browser tests fail on the event. */
export function reportUncaught(error: unknown) {
  window.MonitoringAgent?.noticeError(error)
  window.dispatchEvent(new CustomEvent('uncaught', { detail: error }))
  if (import.meta.env.DEV) console.error(error)
}
