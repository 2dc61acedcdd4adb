/** Estimates the width of a text. Chinese characters are as wide as they are high. */
export function textWidth(text: string, em: number): number {
  return [...text].reduce((width, letter) => width + (letter > '⺀' ? 1 : /[A-Z%]/.test(letter) ? 0.72 : 0.58), 0) * em
}
