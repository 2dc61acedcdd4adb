import { spawnSync } from 'node:child_process'
import { copyFileSync, existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import sharp from 'sharp'
import { build, loadEnv } from 'vite'
import { shipped } from '../art/index'
import * as themeColors from '../src/common/themeColors'
import { appId, appVersion } from '../src/platform/appVersion'
import { oldestWebViews } from './oldestWebViews'
import { packageKeyFile } from './packageKeyFile'
import { refuse } from './refuse'

type Shell = 'android' | 'ios'

/**
 * The permissions that the app and its plug-ins ask for. Some are needed only up to a certain Android version (API
 * level).
 */
const androidPermissions: readonly (string | [name: string, lastApiLevel: number])[] = [
  'ACCESS_NETWORK_STATE',
  'ACCESS_WIFI_STATE',
  'CHANGE_WIFI_STATE',
  'CHANGE_WIFI_MULTICAST_STATE',
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'READ_PHONE_STATE',
  'CALL_PHONE',
  ['BLUETOOTH', 30],
  ['BLUETOOTH_ADMIN', 30],
  'BLUETOOTH_SCAN',
  'BLUETOOTH_ADVERTISE',
  'BLUETOOTH_CONNECT',
  'CAMERA',
  'RECORD_AUDIO',
  'MODIFY_AUDIO_SETTINGS',
  ['READ_EXTERNAL_STORAGE', 32],
  ['WRITE_EXTERNAL_STORAGE', 32],
  'POST_NOTIFICATIONS',
  'VIBRATE',
  'REQUEST_INSTALL_PACKAGES',
]

/**
 * Because of the permissions, Android takes this hardware as required. Then stores would not offer the app for tablets
 * without it.
 */
const optionalHardware = ['camera', 'camera.autofocus', 'telephony', 'microphone', 'bluetooth', 'location.gps']

/**
 * The apps that the plug-ins look for: WeChat and Alipay. Since Android 11 an app that is not named here counts as not
 * installed.
 */
const otherApps = ['com.tencent.mm', 'com.eg.android.AlipayGphone']

/** The address schemes by which the plug-ins find these two apps on iPhones. */
const otherAppSchemes = ['weixin', 'weixinULAPI', 'weixinURLParamsAPI', 'alipay', 'alipays']

const nearby = '用于查找附近的咨询师和为血糖仪配置网络'

/** Why the app asks, in the words that iPhone and iPad show with the question. */
const iosPurposes = {
  NSCameraUsageDescription: '用于拍摄血糖仪测量结果、头像和视频，扫描设备二维码，以及直播患教',
  NSMicrophoneUsageDescription: '用于在聊天中发送语音消息、录制视频，以及直播患教',
  NSPhotoLibraryUsageDescription: '用于选择要上传的图片和视频',
  NSPhotoLibraryAddUsageDescription: '用于将图片保存到相册',
  NSLocationWhenInUseUsageDescription: nearby,
  NSLocationAlwaysAndWhenInUseUsageDescription: nearby, // never asked, but the App Store sees that the plug-in could
  NSBluetoothAlwaysUsageDescription: '用于连接胰岛素泵和体脂秤',
  NSLocalNetworkUsageDescription: '用于为血糖仪配置网络',
}

/** The iPhone's first screen. On Android, Capacitor itself refuses calls from frames. */
const appViewController = `
/// Capacitor obeys the pages in frames, too; only the app's own page may call the plug-ins.
class AppViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        let plugins = webView!.navigationDelegate as! WebViewDelegationHandler
        plugins.contentController.removeScriptMessageHandler(forName: "bridge")
        plugins.contentController.add(OwnPageOnly(plugins), name: "bridge")
    }

    /// The system may take a scene away in the background. Plug-ins still hold its screen, and the page would run on beside the
    /// next one and send the same messages.
    func endPage() {
        webView?.navigationDelegate = nil
        webView?.loadHTMLString("", baseURL: nil)
    }
}

/// Not the screen itself, which the page would hold.
private class OwnPageOnly: NSObject, WKScriptMessageHandler {
    private let plugins: WebViewDelegationHandler

    init(_ plugins: WebViewDelegationHandler) {
        self.plugins = plugins
    }

    func userContentController(_ controller: WKUserContentController, didReceive message: WKScriptMessage) {
        guard message.frameInfo.isMainFrame else { return }
        plugins.userContentController(controller, didReceive: message)
    }
}
`

const endPageWithScene = `
    func sceneDidDisconnect(_ scene: UIScene) {
        (window?.rootViewController as? AppViewController)?.endPage()
    }
`

/**
 * Runs at each start, since the system may have created the folder anew. Secrets are in the Keychain
 * (src/platform/keychain.ts).
 */
const keepRecordsInside = `        // The servers' answers pass through the shell, which would keep them on the disk.
        URLCache.shared.diskCapacity = 0
        // The web view's storage holds health records.
        if var storage = FileManager.default.urls(for: .libraryDirectory, in: .userDomainMask).first?.appendingPathComponent("WebKit") {
            var values = URLResourceValues()
            values.isExcludedFromBackup = true
            try? FileManager.default.createDirectory(at: storage, withIntermediateDirectories: true)
            try? storage.setResourceValues(values)
        }
`

/**
 * The App Store's questions: which data are collected and for what, and why the plug-ins ask the system for certain
 * facts.
 */
const collected = {
  Health: 'AppFunctionality',
  PhoneNumber: 'AppFunctionality',
  Name: 'AppFunctionality',
  PhysicalAddress: 'AppFunctionality',
  PreciseLocation: 'AppFunctionality',
  Fitness: 'AppFunctionality',
  EmailsOrTextMessages: 'AppFunctionality', // chats
  PhotosorVideos: 'AppFunctionality',
  AudioData: 'AppFunctionality',
  OtherUserContent: 'AppFunctionality',
  UserID: 'AppFunctionality',
  DeviceID: 'AppFunctionality',
  PurchaseHistory: 'AppFunctionality',
  ProductInteraction: 'Analytics',
  CrashData: 'AppFunctionality',
}
const askedOfSystem = { UserDefaults: 'CA92.1', FileTimestamp: 'C617.1', DiskSpace: 'E174.1' }

const entry = (name: string, value: string): string => `<key>${name}</key>${value}`
const text = (value: string): string => `<string>${value}</string>`
const record = (...entries: string[]): string => `\n    <dict>${entries.join('')}</dict>`

const privacyManifest = `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
  <key>NSPrivacyTracking</key><false/>
  <key>NSPrivacyTrackingDomains</key><array/>
  <key>NSPrivacyCollectedDataTypes</key>
  <array>${Object.entries(collected)
    .map(([type, purpose]) =>
      record(
        entry('NSPrivacyCollectedDataType', text(`NSPrivacyCollectedDataType${type}`)),
        entry('NSPrivacyCollectedDataTypeLinked', '<true/>'),
        entry('NSPrivacyCollectedDataTypeTracking', '<false/>'),
        entry(
          'NSPrivacyCollectedDataTypePurposes',
          `<array>${text(`NSPrivacyCollectedDataTypePurpose${purpose}`)}</array>`,
        ),
      ),
    )
    .join('')}
  </array>
  <key>NSPrivacyAccessedAPITypes</key>
  <array>${Object.entries(askedOfSystem)
    .map(([type, reason]) =>
      record(
        entry('NSPrivacyAccessedAPIType', text(`NSPrivacyAccessedAPICategory${type}`)),
        entry('NSPrivacyAccessedAPITypeReasons', `<array>${text(reason)}</array>`),
      ),
    )
    .join('')}
  </array>
</dict>
</plist>
`

/** A change to a file that Capacitor generates: the file, the text to find and the new text. */
type Adaptation = readonly [file: string, from: RegExp, to: string]

const manifest = 'app/src/main/AndroidManifest.xml'
/** Adds a line below the first permission, unless the project has it already: the company may have extended it. */
const declare = (tag: string, name: string, more = ''): Adaptation => [
  manifest,
  new RegExp(`(android\\.permission\\.INTERNET" />\n)(?![\\s\\S]*"${name.replaceAll('.', '\\.')}")`),
  `$1    <${tag} android:name="${name}"${more} />\n`,
]

const declarations = [
  ...androidPermissions
    .map((permission) => [permission].flat() as [string, number?])
    .map(([name, lastApiLevel]) =>
      declare(
        'uses-permission',
        `android.permission.${name}`,
        lastApiLevel ? ` android:maxSdkVersion="${lastApiLevel}"` : undefined,
      ),
    ),
  ...optionalHardware.map((name) => declare('uses-feature', `android.hardware.${name}`, ' android:required="false"')),
].reverse() // the last one is inserted first, since each goes above the one before

/**
 * Adds a line below another, unless the file has it already. `mark` identifies the line anywhere in the file, since
 * Xcode sorts what it saves.
 */
const addBelow = (file: string, above: string, added: string, mark = added): Adaptation => {
  const there = mark.replace(/[^\w\s]/g, '\\$&')
  return [file, new RegExp(`(${above}\\n)(?<!${there}[\\s\\S]*)(?![\\s\\S]*${there})`), `$1${added}\n`]
}

const infoList = 'App/App/Info.plist'
const xcodeProject = 'App/App.xcodeproj/project.pbxproj'

/** Adds a key to Info.plist, unless it is there already. */
const addKey = (key: string, value: string): Adaptation =>
  addBelow(infoList, '\\n<dict>', `\t<key>${key}</key>\n\t${value}`, `<key>${key}</key>`)

const purposes = Object.entries(iosPurposes)
  .map(([key, purpose]) => addKey(key, text(purpose)))
  .reverse()

/** Adds a file beside the app's Info.plist to its resources. */
function addedToXcode(file: string, type: string): Adaptation[] {
  const [resource, reference] = [
    `7A1F0C0129AB000000000001 /* ${file} in Resources */`,
    `7A1F0C0129AB000000000002 /* ${file} */`,
  ]
  const define = (kind: string, name: string, content: string) =>
    addBelow(
      xcodeProject,
      `/\\* Begin ${kind} section \\*/`,
      `\t\t${name} = {isa = ${kind}; ${content} };`,
      `${name} = `,
    )
  return [
    define('PBXBuildFile', resource, `fileRef = ${reference};`),
    define('PBXFileReference', reference, `lastKnownFileType = ${type}; path = ${file}; sourceTree = "<group>";`),
    addBelow(xcodeProject, '\\t{4}\\w+ /\\* Info\\.plist \\*/,', `\t\t\t\t${reference},`),
    addBelow(xcodeProject, '\\t{4}\\w+ /\\* Assets\\.xcassets in Resources \\*/,', `\t\t\t\t${resource},`),
  ]
}

const adaptations: Record<Shell, readonly Adaptation[]> = {
  android: [
    ['app/build.gradle', /versionCode \d+/, `versionCode ${appVersion.code}`],
    ['app/build.gradle', /versionName "[^"]*"/, `versionName "${appVersion.name}"`],
    // The code scanner and the in-app browser need Android 8.
    ['variables.gradle', /minSdkVersion = \d+/, 'minSdkVersion = 26'],
    // Two libraries (okhttp-brotli, jspecify) contain a file of this name, and Gradle refuses to pack it twice.
    [
      'app/build.gradle',
      /(?=\n    buildTypes \{)(?<!OSGI-INF[\s\S]*)/,
      "\n    packaging {\n        resources.excludes.add('META-INF/versions/9/OSGI-INF/MANIFEST.MF')\n    }",
    ],
    // A backup would copy the login and health records out of the phone's protected storage. Since Android 12 there are
    // separate rules for the move to another phone.
    [
      manifest,
      /android:allowBackup="\w+"(?!\s+android:dataExtractionRules)/,
      'android:allowBackup="false"\n        android:dataExtractionRules="@xml/data_extraction_rules"',
    ],
    ...declarations,
    [
      manifest,
      /(android\.permission\.INTERNET" \/>\n)(?![\s\S]*"com\.tencent\.mm")/,
      `$1    <queries>\n${otherApps.map((name) => `        <package android:name="${name}" />\n`).join('')}    </queries>\n`,
    ],
    // Without this, the app would start anew when the user changes the phone's text size.
    [manifest, /(android:configChanges="(?![^"]*fontScale)[^"]*)/, '$1|fontScale'],
    // Android 12 draws the start screen itself. On a phone in dark mode it would be black without this.
    [
      'app/src/main/res/values/styles.xml',
      /(@drawable\/splash<\/item>\n)(?!\s*<item name="windowSplash)/,
      `$1${Object.entries({ Background: '#FFFFFF', AnimatedIcon: '@mipmap/ic_launcher' })
        .map(([name, value]) => `        <item name="windowSplashScreen${name}">${value}</item>\n`)
        .join('')}`,
    ],
    // Behind the status bar, above an older web view, this colour is seen. The bar's text is dark, in dark mode too.
    [
      'app/src/main/res/values/styles.xml',
      /(@null<\/item>\n)(?!\s*<item name="android:windowBackground)/,
      '$1        <item name="android:windowBackground">@android:color/white</item>\n',
    ],
  ],
  ios: [
    [xcodeProject, /CURRENT_PROJECT_VERSION = \d+;/g, `CURRENT_PROJECT_VERSION = ${appVersion.code};`],
    [
      xcodeProject,
      /MARKETING_VERSION = [\d.]+;/g,
      `MARKETING_VERSION = ${appVersion.name.split('.').slice(0, 3).join('.')};`,
    ],
    [infoList, /(DevelopmentRegion<\/key>\s*<string>)en(?=<)/, '$1zh_CN'],
    // An iPhone stays upright; an iPad has to turn with its user.
    [
      infoList,
      /(UISupportedInterfaceOrientations<\/key>\s*<array>\s*<string>UIInterfaceOrientationPortrait<\/string>\n)(?:\t\t<string>\w+<\/string>\n)*/,
      '$1',
    ],
    [xcodeProject, /IPHONEOS_DEPLOYMENT_TARGET = [\d.]+;/g, `IPHONEOS_DEPLOYMENT_TARGET = ${oldestWebViews.ios};`],
    ...addedToXcode('PrivacyInfo.xcprivacy', 'text.xml'),
    ...purposes,
    addKey('LSApplicationQueriesSchemes', `<array>${otherAppSchemes.map(text).join('')}</array>`),
    ['App/App/AppDelegate.swift', / *\/\/ Override point for customization after.*\n/, keepRecordsInside],
    ['App/App/AppDelegate.swift', /import Capacitor\n(?!import WebKit)/, 'import Capacitor\nimport WebKit\n'],
    ['App/App/AppDelegate.swift', /$(?<!AppViewController[\s\S]*)/, appViewController],
    // The scene creates the first screen itself. The storyboard's would let pages in frames call the plug-ins.
    [infoList, /\s*<key>UI(Main|Scene)StoryboardFile<\/key>\s*<string>Main<\/string>/g, ''],
    [
      'App/App/SceneDelegate.swift',
      /rootViewController = CAPBridgeViewController\(\)/,
      'rootViewController = AppViewController()',
    ],
    // A connected television shows the phone's picture. With a scene of its own it would run the app a second time.
    ['App/App/SceneDelegate.swift', /(scene as\? UIWindowScene)(?= else)/, '$1, session.role == .windowApplication'],
    ['App/App/SceneDelegate.swift', /(?=\}\s*$)(?<!sceneDidDisconnect[\s\S]*)/, endPageWithScene],
  ],
}

const nothing = ['root', 'file', 'database', 'sharedpref', 'external']
  .map((domain) => `    <exclude domain="${domain}" path="." />\n`)
  .join('')
const extractionRules = `<?xml version="1.0" encoding="utf-8"?>
<data-extraction-rules>
  <cloud-backup>
${nothing}  </cloud-backup>
  <device-transfer>
${nothing}  </device-transfer>
</data-extraction-rules>
`

/** The start screen up to Android 11: a plain picture would be stretched to the phone's shape. */
const androidSplash = `<?xml version="1.0" encoding="utf-8"?>
<layer-list xmlns:android="http://schemas.android.com/apk/res/android">
  <item android:drawable="@android:color/white" />
  <item android:drawable="@drawable/splash_logo" android:gravity="center" android:width="112dp" android:height="112dp" />
</layer-list>
`

const androidIcons = { mdpi: 48, hdpi: 72, xhdpi: 96, xxhdpi: 144, xxxhdpi: 192 }

/** By this text a project of the present Capacitor differs from those of older versions. */
const presentProject: Record<Shell, readonly [file: string, sign: RegExp]> = {
  android: ['variables.gradle', /targetSdkVersion = (3[6-9]|[4-9]\d)/],
  ios: [xcodeProject, /SceneDelegate/],
}

/** Puts the production build into the native project. The project is generated if there is none. */
export async function syncShell(shell: Shell, [environment = 'production']: string[]): Promise<void> {
  if (parseInt(process.versions.node) < 22)
    refuse(`Capacitor, which makes the native projects, needs Node.js 22.13 or newer. This is ${process.version}.`)
  const isNew = !existsSync(shell)
  const [file, sign] = presentProject[shell]
  if (!isNew && !sign.test(readFileSync(`${shell}/${file}`, 'utf8')))
    refuse(`${shell}/ was made with an older Capacitor, and phones or stores would refuse the app.
Move it away, run this command again, and put your plug-ins, keys and signing into the new project.`)
  await build({ mode: environment, build: { outDir: 'dist/app', emptyOutDir: true } })
  writeFileSync(packageKeyFile, loadEnv(environment, process.cwd(), 'VITE_').VITE_UPDATE_PUBLIC_KEY ?? '')
  if (isNew) capacitor('add', shell)
  capacitor('sync', shell)
  adapt(shell, shell, isNew)
  if (shell === 'android') {
    writeFileSync('android/app/src/main/res/xml/data_extraction_rules.xml', extractionRules)
    // Only into a new project, since the company registers its plug-ins in this file.
    const folder = `android/app/src/main/java/${appId.replaceAll('.', '/')}`
    if (isNew) copyFileSync('scripts/MainActivity.java', `${folder}/MainActivity.java`)
  } else writeFileSync('ios/App/App/PrivacyInfo.xcprivacy', privacyManifest)
  await drawIcons(shell)
  await drawStartScreen(shell)
}

export function adapt(shell: Shell, folder: string, isNew: boolean): void {
  for (const [file, from, to] of adaptations[shell]) {
    const path = `${folder}/${file}`
    const text = readFileSync(path, 'utf8')
    if (isNew && text.search(from) < 0) throw new Error(`${path} is not what Capacitor used to generate: no ${from}`)
    writeFileSync(path, text.replace(from, to))
  }
}

function capacitor(...args: string[]): void {
  const { status } = spawnSync('npx', ['--no-install', 'cap', ...args], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  if (status !== 0) throw new Error(`cap ${args.join(' ')} failed`)
}

async function drawIcons(shell: Shell): Promise<void> {
  const logo = sharp(Buffer.from(String(shipped['logo/logo.jpg'])), { density: 288 })
  // The App Store refuses an icon with an alpha channel.
  const icon = (size: number, file: string) => logo.clone().resize(size).removeAlpha().png().toFile(file)
  if (shell === 'ios') {
    await icon(1024, 'ios/App/App/Assets.xcassets/AppIcon.appiconset/AppIcon-512@2x.png')
    return
  }
  for (const [density, size] of Object.entries(androidIcons)) {
    const folder = `android/app/src/main/res/mipmap-${density}`
    await icon(size, `${folder}/ic_launcher.png`)
    await icon(size, `${folder}/ic_launcher_round.png`)
    // The launcher cuts a shape out of this layer. Only the middle two thirds are always seen.
    const margin = Math.round(size * 0.375)
    await logo
      .clone()
      .resize(Math.round(size * 1.5))
      .extend({ top: margin, bottom: margin, left: margin, right: margin, background: themeColors.quorvel_color_theme })
      .png()
      .toFile(`${folder}/ic_launcher_foreground.png`)
  }
}

/** The start screen is white in dark mode too, like the app. */
async function drawStartScreen(shell: Shell): Promise<void> {
  const logo = sharp(Buffer.from(String(shipped['logo.png'])))
  if (shell === 'android') {
    const resources = 'android/app/src/main/res'
    for (const folder of readdirSync(resources)) rmSync(`${resources}/${folder}/splash.png`, { force: true })
    writeFileSync(`${resources}/drawable/splash.xml`, androidSplash)
    mkdirSync(`${resources}/drawable-nodpi`, { recursive: true })
    await logo.png().toFile(`${resources}/drawable-nodpi/splash_logo.png`)
    return
  }
  // One picture for all devices; a phone shows only its middle. The centre stays free for the loading sign.
  const [width, height, background] = [2732, 2732, 'white']
  const picture = await sharp({ create: { width, height, channels: 3, background } })
    .composite([{ input: await logo.resize(360).png().toBuffer(), top: 850, left: 1186 }])
    .png()
    .toBuffer()
  const folder = 'ios/App/App/Assets.xcassets/Splash.imageset'
  for (const file of readdirSync(folder)) if (file.endsWith('.png')) writeFileSync(`${folder}/${file}`, picture)
}
