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

/**
 * The same for a list that is sent whole: the user's rows as he has left them, the others as they are by now, with those that
 * have come and without those that have gone on other phones.
 */
export function keepUntouchedRows<Row>(
  { written, untouched, stored }: Record<'written' | 'untouched' | 'stored', readonly Row[]>,
  idOf: (row: Row) => string | number,
): Row[] {
  const byId = (rows: readonly Row[]) => new Map(rows.map((row) => [String(idOf(row)), row]))
  const [before, now, own] = [byId(untouched), byId(stored), byId(written)]
  return [
    ...written.flatMap((row) => {
      const id = String(idOf(row))
      return isSame(row, before.get(id)) ? (now.get(id) ?? []) : row
    }),
    ...stored.filter((row) => !before.has(String(idOf(row))) && !own.has(String(idOf(row)))),
  ]
}
