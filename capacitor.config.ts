import type { CapacitorConfig } from '@capacitor/cli'
import { KeyboardResize } from '@capacitor/keyboard'
import { oldestWebViews } from './scripts/oldestWebViews'

const config: CapacitorConfig = {
  appId: 'com.quorvel.tangxiaofan',
  appName: '沃岚糖小帆',
  webDir: 'dist/app',
  backgroundColor: '#ffffff',
  // The bridge's log would hold every call's arguments, tokens included.
  loggingBehavior: 'none',
  android: { minWebViewVersion: oldestWebViews.chrome },
  server: { errorPath: 'outdated.html' },
  plugins: {
    // Requests leave from the shell, so the servers need not know the web view's origin.
    CapacitorHttp: { enabled: true },
    SplashScreen: { launchAutoHide: false, showSpinner: true, spinnerColor: '#5CB64E', backgroundColor: '#ffffff' },
    StatusBar: { overlaysWebView: true, style: 'DARK', backgroundColor: '#5CB64E' },
    Keyboard: { resize: KeyboardResize.None },
  },
}

export default config
