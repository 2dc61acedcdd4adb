/** On devices without a touch screen, a mouse drags and swipes like a finger. */
export function followMouse(): void {
  if (!matchMedia('(any-pointer: coarse)').matches)
    import('./mouseTouches').then(({ emulateTouches }) => emulateTouches()).catch(console.warn)
}
