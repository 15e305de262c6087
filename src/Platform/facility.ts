declare global {
  interface Window {
    /** The native shell's bridge, on the page before any of its scripts. */
    Capacitor?: { isNativePlatform?(): boolean; isPluginAvailable?(name: string): boolean }
  }
}

export const inShell = () => !!window.Capacitor?.isNativePlatform?.()

/**
 * The one place that chooses a facility's implementation: the native shell's plugin, whose code is loaded with the
 * first call, or the browser's own means. Every operation gives a promise or nothing.
 */
export function facility<T extends { [Name in keyof T]: (...args: never[]) => Promise<unknown> | void }>(
  browser: T,
  native: () => Promise<{ default: T }>,
): T {
  if (!inShell()) return browser
  let loading: Promise<{ default: T }> | undefined
  const call =
    (name: keyof T) =>
    async (...args: never[]) => {
      loading ??= native()
      return (await loading).default[name](...args)
    }
  return Object.fromEntries(Object.keys(browser).map((name) => [name, call(name as keyof T)])) as T
}
