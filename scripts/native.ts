import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import sharp from 'sharp'
import { build } from 'vite'
import { shipped } from '../art/index'
import * as themeColors from '../src/common/themeColors'
import { appVersion } from '../src/platform/appVersion'

export type Shell = 'android' | 'ios'

const androidPermissions = [
  'ACCESS_NETWORK_STATE',
  'ACCESS_WIFI_STATE',
  'CHANGE_WIFI_STATE',
  'CHANGE_WIFI_MULTICAST_STATE',
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'BLUETOOTH_SCAN',
  'BLUETOOTH_CONNECT',
  'CAMERA',
  'RECORD_AUDIO',
  'MODIFY_AUDIO_SETTINGS',
  'READ_MEDIA_IMAGES',
  'READ_MEDIA_VIDEO',
  'POST_NOTIFICATIONS',
  'VIBRATE',
  'REQUEST_INSTALL_PACKAGES',
]

/** Why the app asks, in the words that iPhone and iPad show with the question. */
const iosPurposes = {
  NSCameraUsageDescription: '用于拍摄血糖仪测量结果、头像以及扫描设备二维码',
  NSMicrophoneUsageDescription: '用于在聊天中发送语音消息',
  NSPhotoLibraryUsageDescription: '用于选择要上传的图片和视频',
  NSPhotoLibraryAddUsageDescription: '用于将图片保存到相册',
  NSLocationWhenInUseUsageDescription: '用于查找附近的咨询师和为血糖仪配置网络',
  NSBluetoothAlwaysUsageDescription: '用于连接胰岛素泵和体脂秤',
}

/** Changes to the files that Capacitor generates: where, what stands there, what shall stand there. */
const adaptations: Record<Shell, readonly [file: string, from: RegExp, to: string][]> = {
  android: [
    ['app/build.gradle', /versionCode \d+/, `versionCode ${appVersion.code}`],
    ['app/build.gradle', /versionName "[^"]*"/, `versionName "${appVersion.name}"`],
    // A backup would carry the session and health records out of the phone's protected storage.
    ['app/src/main/AndroidManifest.xml', /android:allowBackup="true"/, 'android:allowBackup="false"'],
    [
      'app/src/main/AndroidManifest.xml',
      /(android\.permission\.INTERNET" \/>)\n(?!\s*<uses)/,
      `$1\n${androidPermissions
        .map((name) => `    <uses-permission android:name="android.permission.${name}" />\n`)
        .join('')}`,
    ],
  ],
  ios: [
    [
      'App/App.xcodeproj/project.pbxproj',
      /CURRENT_PROJECT_VERSION = \d+;/g,
      `CURRENT_PROJECT_VERSION = ${appVersion.code};`,
    ],
    [
      'App/App.xcodeproj/project.pbxproj',
      /MARKETING_VERSION = [\d.]+;/g,
      `MARKETING_VERSION = ${appVersion.name.split('.').slice(0, 3).join('.')};`,
    ],
    ['App/App/Info.plist', /<string>en<\/string>/, '<string>zh_CN</string>'],
    ['App/App/Info.plist', /\t\t<string>UIInterfaceOrientationLandscape(Left|Right)<\/string>\n/g, ''],
    [
      'App/App/Info.plist',
      /(<dict>\n)(?!\t<key>NSCamera)/,
      `$1${Object.entries(iosPurposes)
        .map(([key, purpose]) => `\t<key>${key}</key>\n\t<string>${purpose}</string>\n`)
        .join('')}`,
    ],
  ],
}

const androidIcons = { mdpi: 48, hdpi: 72, xhdpi: 96, xxhdpi: 144, xxxhdpi: 192 }

/** Puts the production bundle into the native project, which is generated when it is not there. */
export async function syncShell(shell: Shell, [environment = 'production']: string[]): Promise<void> {
  await build({ mode: environment, build: { outDir: 'dist/app', emptyOutDir: true } })
  if (!existsSync(shell)) capacitor('add', shell)
  capacitor('sync', shell)
  for (const [file, from, to] of adaptations[shell]) {
    const path = `${shell}/${file}`
    writeFileSync(path, readFileSync(path, 'utf8').replace(from, to))
  }
  await drawIcons(shell)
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
  const icon = (size: number, file: string) => logo.clone().resize(size).png().toFile(file)
  if (shell === 'ios') {
    await icon(1024, 'ios/App/App/Assets.xcassets/AppIcon.appiconset/AppIcon-512@2x.png')
    return
  }
  for (const [density, size] of Object.entries(androidIcons)) {
    const folder = `android/app/src/main/res/mipmap-${density}`
    await icon(size, `${folder}/ic_launcher.png`)
    await icon(size, `${folder}/ic_launcher_round.png`)
    // The launcher cuts its own shape out of this layer and shows only the middle two thirds for sure.
    const margin = Math.round(size * 0.375)
    await logo
      .clone()
      .resize(Math.round(size * 1.5))
      .extend({ top: margin, bottom: margin, left: margin, right: margin, background: themeColors.quorvel_color_theme })
      .png()
      .toFile(`${folder}/ic_launcher_foreground.png`)
  }
}
