/// <reference types="@capawesome/capacitor-live-update" />
import { existsSync, readFileSync } from 'node:fs'
import type { CapacitorConfig } from '@capacitor/cli'
import { KeyboardResize } from '@capacitor/keyboard'
import { dependencies } from './package.json'
import { oldestWebViews } from './scripts/oldestWebViews'
import { packageKeyFile } from './scripts/packageKeyFile'

/**
 * An iPhone does without: the status bar's plug-in would make the clock white again after every full screen, such as the camera,
 * and the project's settings keep a phone upright. An iPad turns with its user. The file opener installs an .apk, and Xcode would
 * end with an error about a folder that its package lacks.
 */
const androidOnly = ['@capacitor-community/file-opener', '@capacitor/screen-orientation', '@capacitor/status-bar']

const config: CapacitorConfig = {
  appId: 'com.quorvel.tangxiaofan',
  appName: '沃岚糖小帆',
  webDir: 'dist/app',
  backgroundColor: '#ffffff',
  // The bridge's log would hold every call's arguments, tokens included.
  loggingBehavior: 'none',
  android: { minWebViewVersion: oldestWebViews.chrome },
  ios: {
    handleApplicationNotifications: false, // or a tapped one would never reach the push plug-in
    includePlugins: Object.keys(dependencies).filter((name) => !androidOnly.includes(name)),
  },
  // An iPhone would show this page after any cancelled navigation.
  server: process.argv.includes('ios') ? {} : { errorPath: 'outdated.html' },
  plugins: {
    // Requests leave from the shell, so the servers need not know the web view's origin.
    CapacitorHttp: { enabled: true },
    SplashScreen: {
      launchAutoHide: false,
      launchFadeOutDuration: 0, // Android 12 and 13 end the app when its user returns to a picture that was to fade
      showSpinner: true,
      spinnerColor: '#5CB64E',
      backgroundColor: '#ffffff',
    },
    SystemBars: { style: 'LIGHT', initialViewportFitValueHint: 'cover' },
    // Up to Android 14 the page reaches below the status bar by this plug-in alone.
    StatusBar: { overlaysWebView: true, style: 'DARK', backgroundColor: '#5CB64E' },
    Keyboard: { resize: KeyboardResize.None },
    LiveUpdate: {
      // With an empty key the shell refuses every package; with none it would check nothing and take them all.
      publicKey: existsSync(packageKeyFile) ? readFileSync(packageKeyFile, 'utf8') : '',
      readyTimeout: 30_000,
      autoBlockRolledBackBundles: true,
    },
  },
}

export default config
