import type { PluginName } from '#contract/plugins'
import { inShell } from './facility'

export type Success<Answer> = (answer: Answer) => void
export type Failure = (reason: unknown) => void

declare global {
  interface Cordova {
    exec(success: Success<never>, fail: Failure, plugin: string, action: string, args: unknown[]): void
    /** The versions of the plugins that the shell was built with, by their ids. */
    require(module: 'cordova/plugin_list'): { metadata: Record<string, string> }
  }

  interface Window {
    cordova?: Cordova
  }
}

const hasCordovaPlugin = (id: string) => !!window.cordova?.require('cordova/plugin_list').metadata[id]

const isBuiltIn: Record<PluginName, () => boolean> = {
  GoogleSignIn: () => !!window.Capacitor?.isPluginAvailable?.('SocialLogin'),
  HealthKit: () => hasCordovaPlugin('cordova-plugin-health'),
  HealthPlugin: () => hasCordovaPlugin('com.kestrova.shealth'),
}

/** To be asked before any call: iOS never answers one for a service that it lacks. */
export const hasPlugin = (plugin: PluginName) => (inShell() ? isBuiltIn[plugin]() : !!window.simulator?.plugins?.[plugin])

/** The shell's call of a native service, which answers once. In a browser the simulated phone stands behind it. */
export function callPlugin<Answer>(plugin: PluginName, action: string, args: unknown[], success: Success<Answer>, fail: Failure) {
  if (window.cordova) return window.cordova.exec(success, fail, plugin, action, args)
  const simulated = window.simulator?.plugins?.[plugin]?.[action]
  if (simulated) void simulated(...(args as never[])).then((answer) => success(answer as Answer), fail)
  else fail(`This device has no ${plugin}.${action}.`)
}

export const askPlugin = <Answer = void>(plugin: PluginName, action: string, ...args: unknown[]) =>
  new Promise<Answer>((resolve, reject) => callPlugin(plugin, action, args, resolve, reject))
