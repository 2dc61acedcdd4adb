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
 * A form sends what its user has changed; all else goes back as it was read. For a form may not show a value whole, or round
 * it into its pickers: a birth date of which it knows the year, a list of which it offers a part.
 *
 *     const untouched = bodyOf(readForm(stored))
 *     await postNew(patientInfo.setUserDiabetesInfo, keepUntouched({ written: bodyOf(form), untouched, stored }))
 */
export function keepUntouched<Body extends object>({ written, untouched, stored }: Sending<Body>): Body {
  const names = Object.keys(written) as (keyof Body)[]
  const kept = names.filter((name) => stored[name] !== undefined && isSame(written[name], untouched[name]))
  return { ...written, ...Object.fromEntries(kept.map((name) => [name, stored[name]])) }
}
