/** How far a mouse may slip while it clicks, in px. */
const slip = 10

/** The controls hear a mouse as they hear a finger. */
export async function emulateTouches(): Promise<void> {
  let pressedAt = { clientX: 0, clientY: 0 }
  let hasMoved = false

  // Comes before the emulator's listener, which takes every button; the menu of another one would keep its release to itself.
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

  // Pictures and links would go along with the mouse.
  addEventListener('dragstart', (event) => event.preventDefault())
  // What a control moves is no text to select.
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
  // A finger that has moved taps nothing.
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
