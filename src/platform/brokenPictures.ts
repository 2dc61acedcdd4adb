import { topScreen } from './screens'
import { onNetworkChange } from './system'

/**
 * Marks pictures that cannot be loaded, so that `base.css` hides the browser's sign for them. They are asked for again
 * when the phone is back online, and by `retryPictures`.
 */
export function followBrokenPictures(): void {
  const mark = ({ target, type }: Event): void => {
    if (target instanceof HTMLImageElement) target.toggleAttribute('data-broken', type === 'error')
  }
  for (const type of ['error', 'load']) document.addEventListener(type, mark, { capture: true })
  onNetworkChange((type) => {
    if (type !== 'none') retryIn(document)
  })
}

/** Asks again for the missing pictures of the screen that the user looks at. */
export function retryPictures(): void {
  const { scroller } = topScreen() ?? {}
  if (scroller) retryIn(scroller)
}

function retryIn(part: ParentNode): void {
  for (const picture of part.querySelectorAll<HTMLImageElement>('img[data-broken]')) {
    const { src } = picture
    picture.src = src
  }
}
