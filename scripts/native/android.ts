/*
 * Fits the generated Android project to the app: permissions, links, push icon, system bars,
 * backup rules and the main activity. `completeAndroid` changes existing files through
 * `keepBlock`, which renews its marked block, and through `replace`, whose patterns also match
 * their own result, so that it can run again on the same project. Other files it writes whole,
 * from text or from the templates beside this script. The project's paths count from the working
 * directory, which must be the root.
 */
import { readFileSync } from 'node:fs'
import { oldestPhones } from '../oldest-systems.ts'
import { keepBlock, replace, write, type Shell } from './files.ts'

const main = 'android/app/src/main'
const manifest = `${main}/AndroidManifest.xml`
const template = (name: string) => readFileSync(new URL(`android/${name}`, import.meta.url), 'utf8')

/** Beside those that the plugins declare themselves, and without alarms, which the app never sets. From Android 13 on, files need none. */
const permissions = `<uses-permission android:name="android.permission.ACCESS_BACKGROUND_LOCATION" />
<uses-permission android:name="android.permission.ACCESS_WIFI_STATE" />
<uses-permission android:name="android.permission.CAMERA" />
<uses-permission android:name="android.permission.READ_EXTERNAL_STORAGE" android:maxSdkVersion="32" />
<uses-permission android:name="android.permission.WRITE_EXTERNAL_STORAGE" android:maxSdkVersion="32" />
<uses-permission android:name="android.permission.SCHEDULE_EXACT_ALARM" xmlns:tools="http://schemas.android.com/tools" tools:node="remove" />
<uses-feature android:name="android.hardware.camera" android:required="false" />`

/** Shows under the system's bars where the web view is too old to draw there itself. */
const behindBars = '<item name="android:windowBackground">@android:color/white</item>'

/**
 * `verified` has Android check with the host that the app may open its links. Only web links can
 * be checked so, hence false for the app's own scheme.
 */
const linksTo = (data: string, verified: boolean) => `<intent-filter android:autoVerify="${verified}">
    <action android:name="android.intent.action.VIEW" />
    <category android:name="android.intent.category.DEFAULT" />
    <category android:name="android.intent.category.BROWSABLE" />
    <data ${data} />
</intent-filter>`

export function completeAndroid({ appId, appName, appScheme, webAppHost, otherApps }: Shell) {
  const packages = otherApps.packages.map((name) => `    <package android:name="${name}" />`)
  const links = [linksTo(`android:scheme="https" android:host="${webAppHost}"`, true), linksTo(`android:scheme="${appScheme}"`, false)]
  const pushIcon =
    '<meta-data android:name="com.google.firebase.messaging.default_notification_icon" android:resource="@drawable/noticon" />'
  // From Android 11 on, an app sees only those other apps that it names under `queries`.
  keepBlock(manifest, 'Permissions', /<\/manifest>/, [permissions, '<queries>', ...packages, '</queries>'].join('\n'))
  // Without the `g` flag the first closing tag is taken, so the filters land inside the manifest's
  // first activity.
  keepBlock(manifest, 'Links', /^ *<\/activity>/m, links.join('\n'))
  keepBlock(manifest, 'Pushes', /^ *<\/application>/m, pushIcon)
  // The lookbehind passes over the styles that end before `AppTheme.NoActionBar` begins, so the
  // item lands in that one.
  keepBlock(`${main}/res/values/styles.xml`, 'System bars', /(?<=<style name="AppTheme\.NoActionBar"[^]*?)^ *<\/style>/m, behindBars)
  // Android 10 lets a download into "Documents" only so.
  replace(
    manifest,
    /<application( android:requestLegacyExternalStorage="true")?/,
    '<application android:requestLegacyExternalStorage="true"',
  )
  // The session's handle and the device's key stay on the device.
  replace(
    manifest,
    /android:allowBackup="\w+"( android:dataExtractionRules="[^"]*")?/,
    'android:allowBackup="false" android:dataExtractionRules="@xml/data_extraction_rules"',
  )
  write(`${main}/res/xml/data_extraction_rules.xml`, template('data_extraction_rules.xml'))
  replace('android/variables.gradle', /minSdkVersion = \d+/, `minSdkVersion = ${oldestPhones.androidSdk}`)

  // A content authority must be unique on a device, so it is taken from the app's id.
  write(
    `${main}/res/values/background_location.xml`,
    `<?xml version="1.0" encoding="utf-8"?>
<resources>
    <string name="plugin_bgloc_account_name">${appName}</string>
    <string name="plugin_bgloc_account_type">${appId}.account</string>
    <string name="plugin_bgloc_content_authority">${appId}</string>
</resources>
`,
  )
  write(`${main}/res/drawable/noticon.xml`, template('noticon.xml'))
  // Java wants the folder to follow the package: `com.example.app` goes to `com/example/app`.
  // Without the `m` flag, `^` matches only the start of the text, so the template must begin with
  // its package line.
  write(
    `${main}/java/${appId.replaceAll('.', '/')}/MainActivity.java`,
    template('MainActivity.java').replace(/^package .*/, `package ${appId};`),
  )
}
