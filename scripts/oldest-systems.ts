/** The oldest systems of the phone app. The position plugin's service starts on Android 8 at the earliest. */
export const oldestPhones = { iOS: '16.4', androidSdk: 26, webView: 111 }

/** The builds' targets. The console asks for more, since its grids' editors are popovers; `isOutdated` tells those who lack it. */
export function targetOf(build: string) {
  const { iOS, webView } = oldestPhones
  return build === 'web'
    ? ['safari17', 'ios17', 'chrome114', 'firefox125']
    : [`safari${iOS}`, `ios${iOS}`, `chrome${webView}`, 'firefox121']
}
