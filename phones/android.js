import { add, read, replace } from './changes.js'

const { appId } = JSON.parse(process.env.CAPACITOR_CONFIG)

const PERMISSIONS = [
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'CAMERA',
  'POST_NOTIFICATIONS',
  // `Contacts` wants both, though the app only reads.
  'READ_CONTACTS',
  'WRITE_CONTACTS',
].map((name) => `android.permission.${name}`)

const LINKS = `<intent-filter>
    <action android:name="android.intent.action.VIEW" />
    <category android:name="android.intent.category.DEFAULT" />
    <category android:name="android.intent.category.BROWSABLE" />
    <data android:scheme="chengfeng" />
    <data android:scheme="yuexuan" />
</intent-filter>`

const BARS = ['windowBackground', 'statusBarColor', 'navigationBarColor']
  .map((name) => `<item name="android:${name}">@android:color/white</item>`)
  .join('\n')

/** What each file of Android's project needs. */
export const android = {
  // `InAppBrowser` needs Android 8.
  'variables.gradle': [replace('minSdkVersion = 24', 'minSdkVersion = 26')],

  'app/src/main/AndroidManifest.xml': [
    // A backup would hold the token that keeps the user signed in.
    replace('android:allowBackup="true"', 'android:allowBackup="false"'),
    add('android:screenOrientation="portrait"', {
      above: 'android:launchMode=',
      unless: 'android:screenOrientation=',
    }),
    add(LINKS, { above: '<intent-filter>', unless: 'android:scheme="yuexuan"' }),
    // Otherwise WeChat counts as not installed from Android 11 on.
    add('<queries><package android:name="com.tencent.mm" /></queries>', {
      above: 'android.permission.INTERNET',
      unless: '"com.tencent.mm"',
    }),
    ...PERMISSIONS.map((name) =>
      add(`<uses-permission android:name="${name}" />`, {
        above: 'android.permission.INTERNET',
        unless: `"${name}"`,
      }),
    ),
  ],

  'app/src/main/res/values/styles.xml': [
    // On older phones the page ends between the system's bars. Their text is dark there, also in dark mode.
    add(BARS, { above: '<item name="android:background">@null</item>', unless: 'android:windowBackground' }),
  ],

  [`app/src/main/java/${appId.replaceAll('.', '/')}/MainActivity.java`]: [
    (text) => (text.includes('extends BridgeActivity {}') ? read('MainActivity.java') : text),
    replace('package com.chengfeng.qinghe;', `package ${appId};`),
  ],
}
