/*
 * Passes the arguments on to the shell sync for Android and prints the build steps once that
 * resolves, so a rejected sync shows none.
 */
import { syncShell } from './native'

export default async function android(args: string[]): Promise<void> {
  await syncShell('android', args)
  console.log(`
The Android project is in android/. To build it you need JDK 21 and the Android SDK (ANDROID_HOME):
  cd android && ./gradlew assembleDebug        → app/build/outputs/apk/debug/
  npx cap run android                          → on a connected phone
Release builds need your signing key; push, sharing, payment and device plug-ins are yours to add (see the README).`)
}
