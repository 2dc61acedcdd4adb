/** Servers keep the names of past illnesses in one text, joined by ",". */
export const illnessesIn = (text: string | null | undefined): string[] =>
  String(text ?? '')
    .split(',')
    .map((name) => name.trim())
    .filter(Boolean)

/** The illnesses that a form offers: its own list, and others that already stand in the record. */
export const offeredIllnesses = (list: readonly string[], text: string | null | undefined): string[] => [
  ...new Set([...list, ...illnessesIn(text)]),
]

/** How a patient's own profile says that there are none. */
export const noEarlierIllness = '无以往病史'
const none = ['无', noEarlierIllness]

/** Joins the names to one text. A word for "none" is left out beside an illness. */
export const illnessText = (names: readonly string[]): string =>
  (names.length > 1 ? names.filter((name) => !none.includes(name)) : names).join()
