/*
 * Fits the generated iOS project to the app: permission texts, URL schemes, entitlements, oldest
 * system and push callbacks. `completeIOS` merges property lists through `layOver` and edits the
 * other files as text through `replace` and `keepBlock`. It can run again on its own result, since
 * each step overwrites, renews or first looks for what it adds. Paths count from the working
 * directory, which must be the root.
 */
import { existsSync, readFileSync } from 'node:fs'
import plist, { type PlistObject } from 'plist'
import { oldestPhones } from '../oldest-systems.ts'
import { keepBlock, replace, write, type Shell } from './files.ts'

const app = 'ios/App/App'
const project = 'ios/App/App.xcodeproj/project.pbxproj'

const whileAway = 'Your location confirms your stay at a facility after you check in, also while the app is closed.'

/**
 * iOS ends an app that asks for a permission without its text here. The keys must match what the
 * plugins can ask for.
 */
const permissionTexts = {
  NSCameraUsageDescription: 'The camera scans check-in codes and takes pictures of your documents.',
  NSPhotoLibraryUsageDescription: 'You can choose a picture from your library to send with an activity.',
  NSLocationWhenInUseUsageDescription: 'Your location finds facilities near you and confirms your check-ins.',
  NSLocationAlwaysAndWhenInUseUsageDescription: whileAway,
  NSLocationAlwaysUsageDescription: whileAway,
  NSHealthShareUsageDescription: 'Your steps, workouts, cycling and sleep count toward your challenges and rewards.',
  // Nobody is shown these three. But the plugins' code can ask, so the camera or the App Store refuses the app without them.
  NSPhotoLibraryAddUsageDescription: 'A picture that you take is saved to your library only if you ask for it.',
  NSHealthUpdateUsageDescription: 'The app only reads your health data and changes nothing in it.',
  NSMotionUsageDescription: 'Motion helps to tell whether you are still at the facility where you checked in.',
}

/** Without these the push plugin never hears of the device's token. */
const pushToken = `    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken token: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: token)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError failure: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: failure)
    }`

/**
 * Merges at the top level only: a key in `values` replaces the stored one whole, lists included,
 * and other keys stay. A file that does not exist yet starts out empty, as the entitlements may.
 */
function layOver(file: string, values: PlistObject) {
  const stored = existsSync(file) ? (plist.parse(readFileSync(file, 'utf8')) as PlistObject) : {}
  write(file, `${plist.build({ ...stored, ...values })}\n`)
}

/**
 * A client id `a.b.c` gives the scheme `c.b.a`. An empty one gives an empty string, which the
 * filter drops, so a deployment without Google's sign-in registers only its own scheme.
 */
export function completeIOS({ appId, appScheme, webAppHost, otherApps, googleSignInIOSClientId }: Shell) {
  // Google's sign-in comes back by its client's id, read from the right.
  const ownSchemes = [appScheme, googleSignInIOSClientId.split('.').reverse().join('.')].filter(Boolean)
  layOver(`${app}/Info.plist`, {
    ...permissionTexts,
    UIBackgroundModes: ['location'],
    // Clock and battery stand on white, also in dark mode.
    UIStatusBarStyle: 'UIStatusBarStyleDarkContent',
    LSApplicationQueriesSchemes: otherApps.schemes,
    CFBundleURLTypes: [{ CFBundleURLName: appId, CFBundleURLSchemes: ownSchemes }],
  })
  // The associated domain lets links to the web app's host open the app, if that host agrees.
  layOver(`${app}/App.entitlements`, {
    // Signing for the store turns it into "production".
    'aps-environment': 'development',
    'com.apple.developer.associated-domains': [`applinks:${webAppHost}`],
    'com.apple.developer.healthkit': true,
  })
  // The pattern would match again on a second run and add the line twice, hence the look
  // beforehand. With `g`, each build configuration that names an Info.plist gets the line,
  // indented by the same tabs.
  if (!readFileSync(project, 'utf8').includes('CODE_SIGN_ENTITLEMENTS'))
    replace(project, /^(\t*)INFOPLIST_FILE/gm, '$1CODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n$&')
  replace(project, /IPHONEOS_DEPLOYMENT_TARGET = [\d.]+/g, `IPHONEOS_DEPLOYMENT_TARGET = ${oldestPhones.iOS}`)
  // The pods must be built for the same oldest system as the project above.
  replace('ios/App/Podfile', /platform :ios, '.*'/, `platform :ios, '${oldestPhones.iOS}'`)
  // The first brace alone at the start of a line closes the first top-level type, so the functions
  // become its methods.
  keepBlock(`${app}/AppDelegate.swift`, 'Pushes', /^}\s*$/m, pushToken)
}
