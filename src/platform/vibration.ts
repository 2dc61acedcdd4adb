import { nativeShell } from './shell'

/** A phone without a motor, or one whose user has switched it off, stays still. */
function vibrate(duration: number): void {
  if (nativeShell()) {
    import('@capacitor/haptics').then(({ Haptics }) => Haptics.vibrate({ duration })).catch(() => {})
  } else {
    navigator.vibrate?.(duration)
  }
}

export const vibrateLong = (): void => vibrate(400)
export const vibrateShort = (): void => vibrate(15)
