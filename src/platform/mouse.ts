/** Where a mouse points, and no finger, it drags and swipes as one. */
export function followMouse(): void {
  if (matchMedia('(any-pointer: fine) and (not (any-pointer: coarse))').matches)
    import('./mouseTouches').then(({ emulateTouches }) => emulateTouches()).catch(console.warn)
}
