/*
 * Runs `scripts/native/projects.ts` twice in a temporary clone of the repository and checks the
 * Android and iOS projects that it writes there. `beforeAll` fills the clone, keeps the text of
 * the first run in `firstRun` and runs again, so the tests see the state after the second run.
 * They only read, through `read`, `filesIn` and `all`, and so do not depend on each other's order.
 */
import { execFile } from 'node:child_process'
import { cpSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, symlinkSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, parse, resolve } from 'node:path'
import { promisify } from 'node:util'
import plist from 'plist'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { write } from './files.ts'

const clone = mkdtempSync(join(tmpdir(), 'native-'))
const read = (file: string) => readFileSync(join(clone, file), 'utf8')
/**
 * Paths start with `folder` and count from the clone, as `read` expects. `kind` is tried on the
 * whole path, so it can ask for folders as well as endings.
 */
const filesIn = (folder: string, kind: RegExp) =>
  readdirSync(join(clone, folder), { recursive: true, encoding: 'utf8' })
    .map((name) => `${folder}/${name}`)
    .filter((path) => kind.test(path))
const all = (pattern: RegExp, files: string[]) =>
  files.flatMap((file) => [...read(file).matchAll(pattern)].map((match) => match.slice(1).join('/')))
/**
 * Texts without their paths; a file added by the second run still shows, as the list grows longer.
 */
const written = () =>
  [...filesIn('android', /\.(xml|gradle|java)$/), ...filesIn('ios', /(\.(plist|entitlements|swift|pbxproj)|Podfile)$/)].map(read)

let firstRun: string[]

beforeAll(async () => {
  for (const file of ['package.json', 'capacitor.config.ts', 'config.xml', 'settings.ts', 'scripts/oldest-systems.ts'])
    cpSync(file, join(clone, file))
  // Two bare pages take the place of the built app, so the test needs no Vite build.
  for (const page of ['index', 'start']) write(join(clone, `dist/mobile/${page}.html`), '<head></head>')
  mkdirSync(join(clone, 'node_modules'))
  for (const name of readdirSync('node_modules')) {
    // Through a link, a package that rewrites itself would change the repository's own
    // `node_modules`.
    const [from, to] = [resolve('node_modules', name), join(clone, 'node_modules', name)]
    // These rewrite their own files.
    if (['cordova.plugins.diagnostic', '@capgo'].includes(name)) cpSync(from, to, { recursive: true })
    else symlinkSync(from, to)
  }
  // No pods are fetched and Xcode has nothing to do, also on a Mac.
  symlinkSync('/usr/bin/true', join(clone, 'xcodebuild'))
  // The clone comes first on the PATH, so its `xcodebuild` is found before a real one. `true` does
  // nothing and succeeds, here in place of CocoaPods.
  const env = { ...process.env, CAPACITOR_COCOAPODS_PATH: 'true', PATH: `${clone}:${process.env.PATH}` }
  // The script runs from the repository, but `cwd` makes its relative paths lead into the clone.
  const run = () => promisify(execFile)(process.execPath, ['--import', 'tsx', resolve('scripts/native/projects.ts')], { cwd: clone, env })
  await run()
  firstRun = written()
  await run()
}, 300_000)
// Removes the links themselves, not the packages behind them.
afterAll(() => rmSync(clone, { recursive: true }))

test('a second run changes nothing', () => expect(written()).toEqual(firstRun))

test('every resource that the Android project names exists', () => {
  const files = filesIn('android', /\/src\/main\/(res\/.*\.\w+|AndroidManifest.xml)$/)
  const library = filesIn('node_modules/@capacitor/android/capacitor/src/main/res/values', /xml$/)
  const values = [...files.filter((file) => file.includes('/values')), ...library]
  // A resource is named by its folder without the qualifier and its file without the ending:
  // `res/drawable-hdpi/splash.png` defines `drawable/splash`. Strings, colours and styles are
  // defined inside the values files instead, those of Capacitor's library included.
  const defined = [
    ...files.map((file) => `${/(\w+)[^/]*$/.exec(parse(file).dir)![1]}/${parse(file).name}`),
    ...all(/<(string|color|style) [^>]*?name="([\w.]+)"/g, values),
    // Comes with Google's library when the project is built.
    'integer/google_play_services_version',
  ]
  const named = all(
    /["'>]@(\w+)\/([\w.]+)/g,
    files.filter((file) => file.endsWith('.xml')),
  )
  // Two names that must be found: if the pattern matched nothing, the next check would pass on an
  // empty list.
  expect(named).toEqual(expect.arrayContaining(['string/plugin_bgloc_content_authority', 'drawable/noticon']))
  expect(named.filter((name) => !defined.includes(name))).toEqual([])
})

test('the store for Android takes the project, whose data stays out of backups', () => {
  expect(read('android/variables.gradle')).toMatch(/targetSdkVersion = 36/)
  expect(read('android/app/src/main/AndroidManifest.xml')).toMatch(/allowBackup="false" android:dataExtractionRules=/)
})

test('Android asks for Wi-Fi and the position, and has neither the unused modules nor the other health store', () => {
  // One text from the manifests of all modules, so that a permission counts wherever it is
  // declared.
  const manifests = filesIn('android', /main\/AndroidManifest.xml$/)
    .map(read)
    .join()
  expect(manifests).toMatch(/ACCESS_WIFI_STATE/)
  expect(manifests).toMatch(/ACCESS_BACKGROUND_LOCATION/)
  expect(manifests).not.toMatch(/BLUETOOTH|CONTACTS|healthdata/)
  // Exactly these two: a further module in the project fails the test, as does a missing one.
  expect(
    filesIn('android', /Diagnostic_\w+\.java$/)
      .map((file) => parse(file).name)
      .sort(),
  ).toEqual(['Diagnostic_Location', 'Diagnostic_Wifi'])
})

test('clock and battery are dark on white, above the app', () => {
  // Cuts out this one style, so that a white background in another does not count.
  const [style] = /<style name="AppTheme.NoActionBar"[^]*?<\/style>/.exec(read('android/app/src/main/res/values/styles.xml'))!
  expect(style).toMatch(/windowBackground">@android:color\/white/)
  expect(JSON.parse(read('android/app/src/main/assets/capacitor.config.json'))).toMatchObject({
    plugins: { SystemBars: { style: 'LIGHT' } },
  })
  expect(plist.parse(read('ios/App/App/Info.plist'))).toMatchObject({ UIStatusBarStyle: 'UIStatusBarStyleDarkContent' })
})

test('iOS has a text for each permission that its plugins can ask for, and for no other', () => {
  // Reads the plugins' ids from the lines that pair one with a version, such as `"some-plugin":
  // "1.2.3"`.
  const plugins = all(/^ *"(.+)": "[\d.]+",?$/gm, ['ios/App/App/public/cordova_plugins.js'])
  expect(plugins).toContain('cordova-plugin-health')
  // Comments go first, since a key that is commented out asks for nothing.
  const declared = plugins.flatMap(
    (id) =>
      read(`node_modules/${id}/plugin.xml`)
        .replace(/<!--.*?-->/gs, '')
        .match(/NS\w+UsageDescription/g) ?? [],
  )
  // The camera is a Capacitor plugin, so its keys are taken from the quoted names in its Swift
  // sources.
  const ofCamera = all(/"(NS\w+UsageDescription)"/g, filesIn('node_modules/@capacitor/camera/ios/Sources', /swift$/))
  // The Wi-Fi module would search the local network only if the app told it to.
  const wanted = new Set([...declared, ...ofCamera].filter((key) => key !== 'NSLocalNetworkUsageDescription'))
  const keys = Object.keys(plist.parse(read('ios/App/App/Info.plist')))
  // Sets are compared both ways: a text too few fails, and so does one too many.
  expect(new Set(keys.filter((key) => key.endsWith('UsageDescription')))).toEqual(wanted)
  expect(keys.join()).not.toMatch(/Contacts|Calendars|Bluetooth|Microphone/)
  // The pattern allows only spaces before the dependency, so a line commented out with `#` passes.
  expect(read('node_modules/@capgo/capacitor-social-login/CapgoCapacitorSocialLogin.podspec')).not.toMatch(/^ *s.dependency 'FBSDK/m)
})
