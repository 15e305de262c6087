import type { PluginName } from '#contract/plugins'

export type Success<Answer> = (answer: Answer) => void
export type Failure = (reason: unknown) => void

declare global {
  interface Cordova {
    exec(success: Success<never>, fail: Failure, plugin: string, action: string, args: unknown[]): void
  }

  interface Window {
    cordova?: Cordova
  }
}

export const hasPlugin = (plugin: PluginName) => !!(window.cordova ?? window.simulator?.plugins?.[plugin])

/** The shell's call of a native service, which answers once. In a browser the simulated phone stands behind it. */
export function callPlugin<Answer>(plugin: PluginName, action: string, args: unknown[], success: Success<Answer>, fail: Failure) {
  if (window.cordova) return window.cordova.exec(success, fail, plugin, action, args)
  const simulated = window.simulator?.plugins?.[plugin]?.[action]
  if (simulated) void simulated(...(args as never[])).then((answer) => success(answer as Answer), fail)
  else fail(`This device has no ${plugin}.${action}.`)
}

export const askPlugin = <Answer = void>(plugin: PluginName, action: string, ...args: unknown[]) =>
  new Promise<Answer>((resolve, reject) => callPlugin(plugin, action, args, resolve, reject))
