/*
 * Builds a native shell inside the test's window, so that the plugins' real scripts run against
 * native code that the test supplies. Importing it is enough to set the globals. Calls made
 * through Cordova and through Capacitor both end in one function, which notes the call and hands
 * it to the matching entry in a shared table. Fill that table before the call is made, and fire
 * the device event after the plugins have subscribed.
 */
import { readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'

// Whoever imports this first runs in the native shell: the plugins' own scripts are there, and the test plays their native side.

type Answer = (answer?: unknown) => void

/** By "Service.action": gets the call's arguments, and may answer more than once. What has no entry succeeds with nothing. */
export const native: Record<string, (args: never, success: Answer, fail: Answer) => void> = {}
/**
 * Names are kept in the order of the calls. Nothing here empties the list, so it goes on growing
 * from one test to the next in the same module.
 */
export const nativeCalls: string[] = []

function exec(success: Answer | null, fail: Answer | null, service: string, action: string, args: unknown = []) {
  const name = `${service}.${action}`
  // The call is noted before it is answered, so calls without an entry are listed too.
  nativeCalls.push(name)
  // The round trip through JSON copies the arguments and drops functions, so a handler can't
  // change the caller's objects. A plugin may pass null as a callback, which the handler then
  // receives.
  if (native[name]) native[name](JSON.parse(JSON.stringify(args)) as never, success!, fail!)
  else success?.()
}

/**
 * The channel keeps no memory of what it fired: a listener that subscribes afterwards is not
 * called for the earlier event.
 */
function createChannel() {
  const listeners: Answer[] = []
  return {
    subscribe: (listener: Answer) => listeners.push(listener),
    fire: (event: unknown) => listeners.forEach((listener) => listener(event)),
  }
}

const deviceready = createChannel()
/** The plugins then ask for their events. */
export const startDevice = () => deviceready.fire(undefined)

const modules: Record<string, unknown> = {
  'cordova/exec': exec,
  'cordova/channel': { create: createChannel, deviceready },
  'cordova/modulemapper': {},
  'cordova/urlutil': { makeAbsolute: (url: string) => url },
  'cordova/plugin_list': { metadata: { 'cordova-plugin-health': '3' } },
}
const cordova = { exec, require: (name: string) => modules[name], addConstructor: (construct: () => void) => construct() }

function load(file: string): unknown {
  const module = { exports: {} }
  // A name missing from the table is taken as a file next to the one that asks: "./b" in
  // "x/www/a.js" loads "x/www/b.js". Nothing is cached, so a file asked for twice runs twice.
  const require = (name: string) => modules[name] ?? load(join(dirname(file), `${name}.js`))
  new Function('require', 'module', 'cordova', readFileSync(join('node_modules', file), 'utf8'))(require, module, cordova)
  return module.exports
}

const header = (name: string, ...methods: string[]) => ({ name, methods: methods.map((name) => ({ name, rtype: 'promise' })) })

// The exports are dropped; this script is loaded for what it does while it runs.
load('cordova-plugin-health/www/ios/HealthKit.js')
Object.assign(window, {
  cordova: { ...cordova, InAppBrowser: { open: load('cordova-plugin-inappbrowser/www/inappbrowser.js') } },
  BackgroundGeolocation: load('cordova-background-geolocation-plugin/www/BackgroundGeolocation.js'),
  webkit: { messageHandlers: { bridge: {} } },
  Capacitor: {
    isNativePlatform: () => true,
    PluginHeaders: [
      header('Camera', 'requestPermissions'),
      header('Dialog', 'alert', 'confirm'),
      header('Geolocation', 'getCurrentPosition', 'clearWatch'),
      header('SocialLogin', 'initialize', 'login'),
    ],
    // A Capacitor call gets the same kind of name as a Cordova one, for example
    // "Camera.requestPermissions". A promise settles once, so further answers from a handler have
    // no effect here.
    nativePromise: (plugin: string, method: string, options: unknown) =>
      new Promise((resolve, reject) => exec(resolve, reject, plugin, method, options)),
  },
})
