/** Progress lines of a few screens. */
export function pnqLog(text: string): void {
  console.debug(text)
}

export const qebLog = pnqLog
