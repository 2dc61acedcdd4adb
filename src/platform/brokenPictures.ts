/** Marks pictures that cannot be loaded: an empty ground takes their place (`base.css`), not the browser's sign for them. */
export function followBrokenPictures(): void {
  const mark = ({ target, type }: Event): void => {
    if (target instanceof HTMLImageElement) target.toggleAttribute('data-broken', type === 'error')
  }
  for (const type of ['error', 'load']) document.addEventListener(type, mark, { capture: true })
}
