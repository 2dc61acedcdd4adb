/** Where no finger points, a mouse drags and swipes as one. */
export function followMouse(): void {
  if (!matchMedia('(any-pointer: coarse)').matches)
    import('./mouseTouches').then(({ emulateTouches }) => emulateTouches()).catch(console.warn)
}
