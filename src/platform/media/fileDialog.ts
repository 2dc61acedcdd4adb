import { Cancelled } from '../cancelled'

interface FileDialogOptions {
  /** The kinds of file, as in "image/*". */
  accept: string
  multiple?: boolean
  /** Opens a phone's camera at once in place of its own choice between album and camera. */
  camera?: boolean
}

/** How long after a touch on the page a choice may still arrive: a phone first fetches a photo that lies in the cloud. */
const lateChoiceMs = 3_000

/** Opens the browser's file dialog; leaving it without a choice rejects with `Cancelled`. */
export function openFileDialog({ accept, multiple = false, camera = false }: FileDialogOptions): Promise<File[]> {
  return new Promise((resolve, reject) => {
    // A browser opens the dialog only right after a tap and says nothing when it does not.
    if (navigator.userActivation?.isActive === false) throw new Cancelled()

    const input = document.createElement('input')
    input.type = 'file'
    input.accept = accept
    input.multiple = multiple
    if (camera) input.capture = 'environment'
    input.hidden = true

    const finish = () => {
      removeEventListener('pointerdown', onTouch, true)
      removeEventListener('keydown', onTouch, true)
      input.remove()
      const files = [...(input.files ?? [])]
      if (files.length) resolve(files)
      else reject(new Cancelled())
    }
    // Older browsers do not tell of a cancelled dialog, but while one is open nobody can touch the page.
    const onTouch = () => setTimeout(finish, lateChoiceMs)

    input.addEventListener('change', finish)
    input.addEventListener('cancel', finish)
    document.body.append(input) // older iPhones ignore an input that is not on the page
    input.click()
    addEventListener('pointerdown', onTouch, true)
    addEventListener('keydown', onTouch, true)
  })
}
