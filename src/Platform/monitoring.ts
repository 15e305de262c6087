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

export const monitoringAgent = () => window.MonitoringAgent
