/** Undoes `encodeURIComponent`; a "%" that escapes nothing is a per cent sign. */
export function decodeText(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
