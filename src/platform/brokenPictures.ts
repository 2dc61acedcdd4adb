import { onNetworkChange } from './system'

/**
 * Marks pictures that cannot be loaded: an empty ground takes their place (`base.css`), not the browser's sign for them. They
 * are asked for again when the phone has a network again.
 */
export function followBrokenPictures(): void {
  const mark = ({ target, type }: Event): void => {
    if (target instanceof HTMLImageElement) target.toggleAttribute('data-broken', type === 'error')
  }
  for (const type of ['error', 'load']) document.addEventListener(type, mark, { capture: true })
  onNetworkChange((type) => {
    if (type === 'none') return
    for (const picture of document.querySelectorAll<HTMLImageElement>('img[data-broken]')) {
      const { src } = picture
      picture.src = src
    }
  })
}
