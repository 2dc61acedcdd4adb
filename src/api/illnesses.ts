/** Servers keep the names of past illnesses in one text, joined by ",". */
export const illnessesIn = (text: string | null | undefined): string[] =>
  String(text ?? '')
    .split(',')
    .map((name) => name.trim())
    .filter(Boolean)

/** What a form offers: its own list, and what somebody else has written down besides. */
export const offeredIllnesses = (list: readonly string[], text: string | null | undefined): string[] => [
  ...new Set([...list, ...illnessesIn(text)]),
]

/** As a patient's own profile says it. */
export const noEarlierIllness = '无以往病史'
const none = ['无', noEarlierIllness]

/** As a text: "none" goes as soon as one is named. */
export const illnessText = (names: readonly string[]): string =>
  (names.length > 1 ? names.filter((name) => !none.includes(name)) : names).join()
