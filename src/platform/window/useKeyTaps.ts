import { onBeforeUnmount, onMounted } from 'vue'

/** What the control kit draws in place of the browser's own controls, which would take keys by themselves. */
const controls = ['button', 'checkbox', 'radio', 'switch'].map((role) => `div[role=${role}][tabindex]`).join()

/**
 * The keys of a tablet's keyboard tap every control that has the focus. What has it is framed once somebody moves by keys:
 * a dialog that opens by itself would frame its button for everybody else, too.
 */
export function useKeyTaps(): void {
  function tap(event: KeyboardEvent): void {
    if (/^(Tab|Arrow)/.test(event.key)) document.documentElement.dataset.movesByKeys = ''
    const control = event.target as HTMLElement
    if (event.defaultPrevented || event.repeat || !/^(Enter| )$/.test(event.key) || !control.matches(controls)) return
    event.preventDefault()
    control.click()
  }

  /** A browser taps a form's button when Enter is pressed in a field, which those of the control kit prevent. */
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
