/** The element that scrolls the given one: the screen, a tab's page or a list with a height of its own. */
export function closestScroller(element: HTMLElement | null): HTMLElement | undefined {
  if (!element) return undefined
  return /auto|scroll/.test(getComputedStyle(element).overflowY) ? element : closestScroller(element.parentElement)
}
