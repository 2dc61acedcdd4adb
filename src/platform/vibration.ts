import { nativeShell } from './shell'

/** A phone without a motor, or one whose user has switched it off, stays still. */
export function vibrateLong(): void {
  const duration = 400
  if (nativeShell()) {
    import('@capacitor/haptics').then(({ Haptics }) => Haptics.vibrate({ duration })).catch(() => {})
  } else {
    navigator.vibrate?.(duration)
  }
}
