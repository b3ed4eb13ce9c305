// @vitest-environment happy-dom
import { execFileSync, spawnSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'

const MANIFEST = 'android/app/src/main/AndroidManifest.xml'
const ACTIVITY = 'android/app/src/main/java/com/getcapacitor/myapp/MainActivity.java'
const INFO = 'ios/App/App/Info.plist'
const XCODE = 'ios/App/App.xcodeproj/project.pbxproj'

/** A project as Capacitor makes it. */
function makeProject(platform: 'android' | 'ios', template: string) {
  const root = mkdtempSync(join(tmpdir(), 'phone-'))
  onTestFinished(() => rmSync(root, { recursive: true }))
  mkdirSync(join(root, platform))
  // Read here, because the `tar` of Git for Windows takes `C:` for another machine.
  const input = readFileSync(`node_modules/@capacitor/cli/assets/${template}.tar.gz`)
  execFileSync('tar', ['-xzf', '-'], { cwd: join(root, platform), input })

  const read = (file: string) => readFileSync(join(root, file), 'utf8')
  return {
    read,
    readXml: (file: string) => new DOMParser().parseFromString(read(file), 'application/xml'),
    edit(file: string, text: string, newText: string) {
      expect(read(file)).toContain(text)
      writeFileSync(join(root, file), read(file).replace(text, newText))
    },
    /** Returns what it has told. */
    complete(settings: Record<string, string> = {}) {
      const { stdout, stderr } = spawnSync(process.execPath, [resolve('phones/complete.js')], {
        cwd: root,
        encoding: 'utf8',
        env: {
          PATH: process.env.PATH,
          CAPACITOR_PLATFORM_NAME: platform,
          CAPACITOR_CONFIG: '{ "appId": "com.getcapacitor.myapp" }',
          ...settings,
        },
      })
      return stdout + stderr
    },
  }
}

test("Android's project gets what the app needs, and only once", () => {
  const project = makeProject('android', 'android-template')
  expect(project.complete()).not.toContain('by hand')

  const manifest = project.readXml(MANIFEST)
  const namesOf = (selector: string, attribute = 'android:name') =>
    [...manifest.querySelectorAll(selector)].map((element) => element.getAttribute(attribute))
  expect(namesOf('application', 'android:allowBackup')).toEqual(['false'])
  expect(namesOf('activity', 'android:screenOrientation')).toEqual(['portrait'])
  expect(namesOf('activity > intent-filter > action')).toEqual([
    'android.intent.action.VIEW',
    'android.intent.action.MAIN',
  ])
  expect(namesOf('intent-filter:first-child > data', 'android:scheme')).toEqual(['chengfeng', 'yuexuan'])
  expect(namesOf('manifest > queries > package')).toEqual(['com.tencent.mm'])
  expect(namesOf('manifest > uses-permission')).toContain('android.permission.CAMERA')

  expect(project.read('android/variables.gradle')).toContain('minSdkVersion = 26')
  expect(project.readXml('android/app/src/main/res/values/styles.xml').documentElement.textContent).toContain(
    '@android:color/white',
  )
  expect(project.read(ACTIVITY)).toMatch(/^package com\.getcapacitor\.myapp;[^]+setData\(null\)/)

  expect(project.complete()).toBe('')
})

test.each(['ios-spm-template', 'ios-pods-template'])(
  "the iPhone's project of %s gets what the app needs, and only once",
  (template) => {
    const project = makeProject('ios', template)
    expect(project.complete()).not.toContain('by hand')

    const valueOf = (name: string) =>
      [...project.readXml(INFO).querySelectorAll('key')]
        .find((key) => key.textContent === name)
        ?.nextElementSibling?.textContent.trim()
        .split(/\s+/)
    expect(valueOf('UISceneStoryboardFile')).toBeUndefined()
    expect(valueOf('UISupportedInterfaceOrientations')).toEqual(['UIInterfaceOrientationPortrait'])
    expect(valueOf('UISupportedInterfaceOrientations~ipad')).toHaveLength(4)
    expect(valueOf('CFBundleURLSchemes')).toEqual(['chengfeng', 'yuexuan'])
    expect(valueOf('NSCameraUsageDescription')).toBeDefined()

    const systems = project.read(XCODE).match(/IPHONEOS_DEPLOYMENT_TARGET = [^;]+/g)
    expect([...new Set(systems)]).toEqual(['IPHONEOS_DEPLOYMENT_TARGET = 16.4'])
    expect(project.read(XCODE).match(/PrivacyInfo\.xcprivacy in Resources/g)).toHaveLength(2)
    expect(project.read('ios/App/App/PrivacyInfo.xcprivacy')).toContain('UserDefaults')
    const scenes = project.read('ios/App/App/SceneDelegate.swift')
    expect(scenes).toContain('"capacitorContinueUserActivity"')
    expect(scenes.match(/CAPBridgeViewController/g)).toHaveLength(1)
    expect(scenes).toContain('rootViewController = Self.page\n')

    expect(project.complete()).toBe('')
    project.complete({ VITE_CHAT_APP_ID: 'wx0123' })
    expect(project.read(INFO)).toContain('<string>wx0123</string>')
  },
)

test('what somebody has written stays', () => {
  const android = makeProject('android', 'android-template')
  android.edit(ACTIVITY, '{}', '{ /* our own */ }')
  android.edit('android/variables.gradle', 'minSdkVersion = 24', 'minSdkVersion = 29')
  const permission = '<uses-permission android:name="android.permission.CAMERA" android:maxSdkVersion="40"/>'
  android.edit(MANIFEST, '<!-- Permissions -->', permission)
  android.complete()
  expect(android.read(ACTIVITY)).toContain('/* our own */')
  expect(android.read('android/variables.gradle')).toContain('minSdkVersion = 29')
  expect(android.read(MANIFEST)).toContain(permission)
  expect(android.read(MANIFEST).match(/permission\.CAMERA/g)).toHaveLength(1)

  const ios = makeProject('ios', 'ios-spm-template')
  const own = `
    <key>NSCameraUsageDescription</key><string>our own</string>
    <key>CFBundleURLTypes</key><array><dict><key>CFBundleURLSchemes</key><array><string>yuexuan</string></array></dict></array>`
  ios.edit(INFO, '<dict>', `<dict>${own}`)
  ios.complete()
  expect(ios.read(INFO)).toContain('<string>our own</string>')
  expect(ios.read(INFO).match(/>(yuexuan|chengfeng)</g)).toEqual(['>yuexuan<', '>chengfeng<'])
})
