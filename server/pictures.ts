/** Addresses of pictures that the local servers draw on request, so that the sample data needs no picture files. */
export function avatarAddress(name: string): string {
  return `/local/files/drawn/avatar/${encodeURIComponent(name)}.svg`
}

/** A picture with a title, for articles, products and adverts. */
export function pictureAddress(title: string, width = 750, height = 420): string {
  return `/local/files/drawn/${width}x${height}/${encodeURIComponent(title)}.svg`
}

/** The picture behind such an address: `avatar` or a size, and its text. */
export function drawPicture(shape: string, text: string): string | undefined {
  const size = /^(\d{1,4})x(\d{1,4})$/.exec(shape)
  if (shape !== 'avatar' && !size) return undefined
  const width = Number(size?.[1] ?? 200)
  const height = Number(size?.[2] ?? 200)
  const words = shape === 'avatar' ? [...text].slice(-2).join('') : text
  const fontSize = Math.min(height * 0.36, (width * 0.8) / Math.max(1, [...words].length))
  const hue = [...text].reduce((sum, character) => (sum * 31 + (character.codePointAt(0) ?? 0)) % 360, 7)
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">`
    + `<rect width="100%" height="100%" fill="hsl(${hue} 38% 62%)"/>`
    + `<circle cx="${width * 0.85}" cy="${height * 0.1}" r="${height * 0.5}" fill="#fff" opacity=".14"/>`
    + `<text x="50%" y="50%" dy=".35em" text-anchor="middle" font-family="sans-serif" fill="#fff"`
    + ` font-size="${fontSize.toFixed(1)}">${words.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`)}</text></svg>`
  )
}
