import { isSame } from './plainData'

interface Sending<Body> {
  /** What the form would send now. */
  written: Body
  /** What it would send if nobody had written in it. */
  untouched: Body
  /** What the server has. */
  stored: Partial<Body>
}

/**
 * Sends back as they were all values that the user has not changed. A form may not show them exactly: of a birth date it may
 * know only the year, and of a list it may offer only a part.
 *
 *     const untouched = bodyOf(readForm(stored))
 *     await postNew(patientInfo.setUserDiabetesInfo, keepUntouched({ written: bodyOf(form), untouched, stored }))
 */
export function keepUntouched<Body extends object>({ written, untouched, stored }: Sending<Body>): Body {
  const names = Object.keys(written) as (keyof Body)[]
  const kept = names.filter((name) => stored[name] !== undefined && isSame(written[name], untouched[name]))
  return { ...written, ...Object.fromEntries(kept.map((name) => [name, stored[name]])) }
}
