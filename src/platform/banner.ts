let banner: HTMLElement | undefined

/** Shows a text above the screen and all dialogs. While one is on screen, no other takes its place. */
export function showBanner(title: string, text: string, top: number): void {
  if (banner) return
  banner = draw(title, text, top)
  document.body.append(banner)
  // An open dialog would cover it otherwise.
  banner.showPopover?.()
}

export function hideBanner(): void {
  banner?.remove()
  banner = undefined
}

function draw(title: string, text: string, top: number): HTMLElement {
  const box = element('', {
    position: 'fixed',
    inset: `${top}px 5% auto`,
    zIndex: '5000',
    boxSizing: 'border-box',
    width: '90%',
    minHeight: '100px',
    margin: '0',
    padding: '5px 3%',
    border: '0',
    borderRadius: '5px',
    background: '#fafafa',
    boxShadow: 'var(--shadow-float)',
  })
  box.id = 'permiss'
  box.popover = 'manual'
  box.role = 'status'
  if (title) box.append(element(title, { fontSize: '16px', lineHeight: '30px', color: '#000' }))
  box.append(element(text, { fontSize: '14px', lineHeight: '20px', color: '#656563' }))
  return box
}

function element(text: string, style: Partial<CSSStyleDeclaration>): HTMLElement {
  const made = document.createElement('div')
  made.textContent = text
  Object.assign(made.style, style)
  return made
}
