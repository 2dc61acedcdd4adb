import { nativeShell } from './shell'
import { platformName } from './system'

const largest = 1.6

/**
 * Texts are as large as the phone's user wants them: `--text-scale` on the page's root, from 1 to 1.6, in which all text
 * sizes are counted. Widths that must hold a text are best given in `em`, which grows along. Pictures and tests set it with
 * a style of their own: `:root { --text-scale: 1.6 !important }`.
 */
export async function followTextScale(): Promise<void> {
  await update()
  // The user may change the size while the app runs.
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'visible') void update()
  })
}

async function update(): Promise<void> {
  try {
    const scale = Math.min(Math.max(await phoneTextScale(), 1), largest).toFixed(2)
    const { style } = document.documentElement
    // Any change makes the browser look at the whole page again.
    if (scale !== (style.getPropertyValue('--text-scale') || '1.00')) style.setProperty('--text-scale', scale)
  } catch (error) {
    console.warn('The size of texts is unknown', error)
  }
}

async function phoneTextScale(): Promise<number> {
  if (nativeShell()) {
    const { TextZoom } = await import('@capacitor/text-zoom')
    // The web view of Android enlarges texts by itself, but not the room that they need.
    if (platformName() === 'android') await TextZoom.set({ value: 1 })
    return (await TextZoom.getPreferred()).value
  }
  const size = parseFloat(getComputedStyle(document.documentElement).fontSize)
  return size / (platformName() === 'ios' ? 17 : 16)
}
