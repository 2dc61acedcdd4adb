import { createApp } from 'vue'
import PrivacyPrompt from './PrivacyPrompt.vue'
import { showToast } from './platform/dialogs'
import { closeSplash, confirmStart, quitApp, recordPrivacyAgreement, reopenSplash } from './platform/runtime'

/** Shows the prompt and resolves once the user has agreed. A user who refuses twice leaves the app. */
export function askPrivacyAgreement(mountPoint: string): Promise<void> {
  return new Promise((resolve) => {
    const prompt = createApp(PrivacyPrompt, {
      onAgree() {
        try {
          recordPrivacyAgreement()
        } catch {
          showToast('手机存储已满，下次打开需再次同意', { durationMs: 5_000 })
        }
        prompt.unmount()
        resolve(reopenSplash()) // a new version may restart the app, but only below the splash screen
      },
      onQuit: quitApp,
    })
    prompt.mount(mountPoint)
    closeSplash() // it would cover the prompt for ever
    confirmStart() // the user may read for longer than the shell waits for a start
  })
}
