/** Adds a query to an address of the app or of the web; objects travel as JSON, what is undefined or null is left out. */
export function writeAddress(address: string, query: object = {}): string {
  const pairs = Object.entries(query).flatMap(([key, value]: [string, unknown]) => {
    if (value === undefined || value === null) return []
    const text = typeof value === 'object' ? JSON.stringify(value) : String(value)
    return [`${encodeURIComponent(key)}=${encodeURIComponent(text)}`]
  })
  return pairs.length ? `${address}${address.includes('?') ? '&' : '?'}${pairs.join('&')}` : address
}
