/** The place of an app-local file on the device, as the share sheet and the video upload want it. */
export { fullPath as convertTofullPath } from '@/platform/files'

/** "?proId=12&tab=2" from the values that are not empty, 0 or false, or the empty text. Values are written as they are. */
export function objToPathStr(values: object): string {
  return toQuery(Object.entries(values).filter(([, value]) => value && String(value)))
}

/** As `objToPathStr`, with every value. */
export function objectToQuery(values?: object | null): string {
  return toQuery(Object.entries(values ?? {}))
}

/** The values in the query of an address, or in a query alone, without decoding them. */
export function querytojson(address: string): Record<string, string | undefined> {
  const query = address.slice(address.indexOf('?') + 1)
  return Object.fromEntries(
    query.split('&').map((pair) => {
      const [key, value] = pair.split('=')
      return [key, value]
    }),
  )
}

function toQuery(entries: [key: string, value: unknown][]): string {
  return entries.length ? `?${entries.map(([key, value]) => `${key}=${String(value)}`).join('&')}` : ''
}
