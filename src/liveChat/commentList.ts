/*
 * Keeps the last 50 comments in the list and glides down to the newest. Names and comments go in
 * as text, so markup in them is not parsed.
 */
import type { LiveComment } from '@/api/liveFrames'

const mostComments = 50
const scrollMs = 300

const list = document.getElementById('comments') ?? document.body
let scrolling = 0

/** Adds comments at the end, and removes the oldest ones above `mostComments`. */
export function showComments(comments: readonly LiveComment[]): void {
  // Of a batch of 80, just the last 50 become rows.
  list.append(...comments.slice(-mostComments).map(rowOf))
  while (list.childElementCount > mostComments) list.firstElementChild?.remove()
  scrollToEnd()
}

function rowOf({ UserName, Comment }: LiveComment): HTMLElement {
  const row = document.createElement('li')
  const name = document.createElement('b')
  name.textContent = `${UserName}：`
  row.append(name, Comment)
  return row
}

/**
 * The target is measured anew in each frame, so rows that arrive meanwhile count. From 100 with
 * 200 left, 150 ms gives a share of 0.5 and position 200.
 */
function scrollToEnd(): void {
  cancelAnimationFrame(scrolling)
  const from = list.scrollTop
  const startedAt = performance.now()
  const step = (now: number): void => {
    const share = Math.min(1, Math.max(0, now - startedAt) / scrollMs)
    list.scrollTop = from + (list.scrollHeight - list.clientHeight - from) * share
    if (share < 1) scrolling = requestAnimationFrame(step)
  }
  scrolling = requestAnimationFrame(step)
}
