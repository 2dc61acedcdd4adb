/** How far a mouse may slip while it clicks, in px. */
const slip = 10

/** Makes the controls treat a mouse like a finger. */
export async function emulateTouches(): Promise<void> {
  let pressedAt = { clientX: 0, clientY: 0 }
  let hasMoved = false

  // Runs before the emulator's own listener, which would take every mouse button for a finger. The right button opens a
  // menu, and the page never hears of its release.
  addEventListener(
    'mousedown',
    (event) => {
      pressedAt = event
      const isTyping = event.target instanceof Element && event.target.matches('input, textarea')
      if (event.button || event.ctrlKey || isTyping) event.stopImmediatePropagation()
    },
    true,
  )
  await import('@vant/touch-emulator')

  // Otherwise the mouse would drag pictures and links away.
  addEventListener('dragstart', (event) => event.preventDefault())
  // No text gets selected while the mouse moves a control.
  const select = (how: 'none' | '') => document.documentElement.style.setProperty('-webkit-user-select', how)
  addEventListener(
    'touchmove',
    (event) =>
      queueMicrotask(() => {
        if (event.defaultPrevented) select('none')
      }),
    true,
  )
  addEventListener(
    'mouseup',
    ({ clientX, clientY }) => {
      select('')
      hasMoved = Math.hypot(clientX - pressedAt.clientX, clientY - pressedAt.clientY) > slip
    },
    true,
  )
  // A mouse clicks after it has dragged something; a finger does not.
  addEventListener(
    'click',
    (event) => {
      if (!event.detail || !hasMoved) return
      event.preventDefault()
      event.stopPropagation()
    },
    true,
  )
}
