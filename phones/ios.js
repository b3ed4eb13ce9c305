import { isDeepStrictEqual } from 'node:util'
import plist from 'plist'
import { loadEnv } from 'vite'
import { add, read, replace } from './changes.js'

const PLACES = '用于查找附近的门店、停车场、自提点、充电宝和寄存柜，以及填写收货地址'

/** What an iPhone tells when it asks for a permission. */
const REASONS = {
  NSCameraUsageDescription: '用于扫码、拍照搜索商品，以及拍摄头像、评价和问卷照片、礼品卡背景和身份证',
  NSContactsUsageDescription: '用于从通讯录选取收货人的姓名和手机号码',
  NSLocationWhenInUseUsageDescription: PLACES,
  // Never asked for. The App Store wants it because `Geolocation` could ask.
  NSLocationAlwaysAndWhenInUseUsageDescription: PLACES,
  NSPhotoLibraryAddUsageDescription: '用于把海报和图片保存到相册',
  NSPhotoLibraryUsageDescription:
    '用于选取照片，以识别二维码、搜索商品，或作为头像、评价和问卷图片、礼品卡背景和身份证照片',
}

const LISTS = {
  // Otherwise these apps count as not installed.
  LSApplicationQueriesSchemes: ['weixin', 'weixinULAPI', 'weixinURLParamsAPI', 'alipay', 'alipays'],
  // The language of what iOS itself shows in the app, such as its camera.
  CFBundleLocalizations: ['zh-Hans'],
}

/** Schemes of the links that open the app. WeChat has one for its answers. */
const SCHEMES = ['chengfeng', 'yuexuan', loadEnv('production', '.').VITE_CHAT_APP_ID].filter(Boolean)

/** The file loses its comments, as when Xcode writes it. */
function completeInfo(text) {
  const own = plist.parse(text)
  const info = { ...REASONS, ...own }

  for (const [key, values] of Object.entries(LISTS)) {
    info[key] = [...new Set([...(own[key] ?? []), ...values])]
  }

  const links = own.CFBundleURLTypes ?? []
  const known = links.flatMap((link) => link.CFBundleURLSchemes)
  const missing = SCHEMES.filter((scheme) => !known.includes(scheme))
  if (missing.length) info.CFBundleURLTypes = [...links, { CFBundleURLSchemes: missing }]

  // Capacitor lets a phone turn three ways.
  if (own.UISupportedInterfaceOrientations?.length === 3) {
    info.UISupportedInterfaceOrientations = ['UIInterfaceOrientationPortrait']
  }

  return isDeepStrictEqual(info, own) ? text : plist.build(info, { indent: '\t', offset: -1 }) + '\n'
}

const PRIVACY = '504EC3201FED79650016851F /* PrivacyInfo.xcprivacy */'
const PRIVACY_IN_APP = '504EC3211FED79650016851F /* PrivacyInfo.xcprivacy in Resources */'

/** Xcode lists each file of the app in four places. This one goes above the pictures. */
const listPrivacy = (line, end) =>
  add(line, { above: `Assets.xcassets${end}`, unless: `PrivacyInfo.xcprivacy${end}` })

/** What each file of the iPhone's project needs. */
export const ios = {
  'App/App/Info.plist': [
    // Otherwise iOS makes a second web view at each launch.
    replace(/<key>UISceneStoryboardFile<\/key>\s*<string>Main<\/string>\s*/g, ''),
    completeInfo,
  ],

  // The App Store refuses an app that doesn't say why it stores settings. `Preferences` does so.
  'App/App/PrivacyInfo.xcprivacy': [(text) => text || read('PrivacyInfo.xcprivacy')],

  'App/App.xcodeproj/project.pbxproj': [
    // As `build.target` in vite.config.ts.
    replace('IPHONEOS_DEPLOYMENT_TARGET = 15.0;', 'IPHONEOS_DEPLOYMENT_TARGET = 16.4;'),
    listPrivacy(`${PRIVACY_IN_APP} = {isa = PBXBuildFile; fileRef = ${PRIVACY}; };`, ' in Resources */ ='),
    listPrivacy(
      `${PRIVACY} = {isa = PBXFileReference; lastKnownFileType = text.xml; path = PrivacyInfo.xcprivacy; sourceTree = "<group>"; };`,
      ' */ =',
    ),
    listPrivacy(`${PRIVACY},`, ' */,'),
    listPrivacy(`${PRIVACY_IN_APP},`, ' in Resources */,'),
  ],

  'App/App/SceneDelegate.swift': [
    // iOS may take the window from an app in the background, and ask for a new one later. A new page would open the link of
    // the last start again, as Android does.
    replace(
      /( *)(var window: UIWindow\?[^]+?= )CAPBridgeViewController\(\)/g,
      '$1static let page = CAPBridgeViewController()\n$1$2Self.page',
    ),
    // `@capgo/capacitor-wechat` takes WeChat's answers from this notification, which Capacitor doesn't send.
    add(
      'NotificationCenter.default.post(name: Notification.Name("capacitorContinueUserActivity"), object: ["userActivity": userActivity])',
      {
        above: 'SceneDelegateProxy.shared.scene(scene, continue: userActivity)',
        unless: 'capacitorContinueUserActivity',
      },
    ),
  ],
}
