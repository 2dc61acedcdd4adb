import { createApp } from 'vue'
import type { Question } from '../simulator'
import AskSheet from './AskSheet.vue'

/** Stands in for the plug-in's own screen. Ends with the key of the outcome that the person chooses. */
export function askPerson(question: Question): Promise<string> {
  return new Promise((resolve) => {
    const place = document.body.appendChild(document.createElement('div'))
    const app = createApp(AskSheet, {
      ...question,
      onChoose(key: string) {
        app.unmount()
        place.remove()
        resolve(key)
      },
    })
    app.mount(place)
  })
}
