import { createApp } from 'vue'
import PrivacyPrompt from './PrivacyPrompt.vue'
import { closeSplash, quitApp, recordPrivacyAgreement } from './platform/runtime'

/** Shows the prompt and resolves once the user has agreed; who refuses twice leaves the app. */
export function askPrivacyAgreement(mountPoint: string): Promise<void> {
  return new Promise((resolve) => {
    const prompt = createApp(PrivacyPrompt, {
      onAgree() {
        recordPrivacyAgreement()
        prompt.unmount()
        resolve()
      },
      onQuit: quitApp,
    })
    prompt.mount(mountPoint)
    closeSplash() // it would cover the prompt for ever
  })
}
