import { onBeforeUnmount, onMounted } from 'vue'

/** The control kit's stand-ins for the browser's own controls, which would react to keys by themselves. */
const controls = ['button', 'checkbox', 'radio', 'switch'].map((role) => `div[role=${role}][tabindex]`).join()

/**
 * Enter and the space bar tap the control that has the focus, as on a tablet with a keyboard. That control only gets a
 * frame once the user has moved by keys. Otherwise everybody would see one around the button of a dialog that opens by
 * itself.
 */
export function useKeyTaps(): void {
  function tap(event: KeyboardEvent): void {
    if (/^(Tab|Arrow)/.test(event.key)) document.documentElement.dataset.movesByKeys = ''
    const control = event.target as HTMLElement
    if (event.defaultPrevented || event.repeat || !/^(Enter| )$/.test(event.key) || !control.matches(controls)) return
    event.preventDefault()
    control.click()
  }

  /**
   * Enter in a field sends the form, as in any browser. The control kit's fields prevent that, so this taps the button.
   */
  function send({ key, defaultPrevented, target }: KeyboardEvent): void {
    const { type, form } = target as HTMLInputElement
    if (key !== 'Enter' || !defaultPrevented || type === 'search') return
    form?.querySelector<HTMLElement>('[type=submit]')?.click()
  }

  onMounted(() => {
    document.addEventListener('keydown', tap)
    document.addEventListener('keypress', send)
  })
  onBeforeUnmount(() => {
    document.removeEventListener('keydown', tap)
    document.removeEventListener('keypress', send)
  })
}
