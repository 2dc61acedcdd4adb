import { nativeShell } from './shell'

export async function writeClipboard(text: string): Promise<void> {
  if (nativeShell()) {
    const { Clipboard } = await import('@capacitor/clipboard')
    return Clipboard.write({ string: text })
  }
  try {
    await navigator.clipboard.writeText(text)
  } catch {
    copyFromPage(text)
  }
}

/** The older way, for pages without https, which have no clipboard of their own. */
function copyFromPage(text: string): void {
  const field = document.createElement('textarea')
  field.value = text
  field.readOnly = true // keeps the keyboard closed
  field.style.cssText = 'position: fixed; top: 0; opacity: 0'
  const focused = document.activeElement
  // While a dialog is open, only a field inside it can have the focus, and only a field with the focus is copied.
  const front = [...document.querySelectorAll('dialog[open]')].at(-1) ?? document.body
  front.append(field)
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  if (focused instanceof HTMLElement) focused.focus({ preventScroll: true })
  if (!isCopied) throw new Error('clipboard:fail')
}
