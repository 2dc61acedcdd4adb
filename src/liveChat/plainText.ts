const characters: Readonly<Record<string, string>> = {
  '&amp;': '&',
  '&lt;': '<',
  '&gt;': '>',
  '&nbsp;': '\u00a0',
  '&#39;': "'",
  '&quot;': '"',
}

/** The comment as it was typed. What its marks stand for is read once, and is never markup itself. */
export const plainText = (comment: string): string =>
  comment.replace(/&(?:amp|lt|gt|nbsp|#39|quot);/g, (mark) => characters[mark] ?? mark).replaceAll('\r\n', '\n')
