import type { FollowUpField } from './followUpReport'

/** The `ZDLXBH` of a question. A question of any other kind has nothing to fill in. */
export const followUpFieldType = {
  text: 1,
  number: 2,
  day: 3,
  singleChoice: 4,
  multipleChoice: 5,
  longText: 6,
} as const

/** A text, the id of the chosen option, or the ids of several options. */
export type FollowUpAnswer = string | string[]

export const fieldTypeOf = ({ ZDLXBH }: FollowUpField): number => Number(ZDLXBH)
export const isRequired = ({ SFBT }: FollowUpField): boolean => String(SFBT) === '1'

const isKnown = (type: number): boolean => (Object.values(followUpFieldType) as number[]).includes(type)

export function answerOf(field: FollowUpField): FollowUpAnswer {
  const chosen = field.zdxxxx.filter(({ IsChecked }) => IsChecked).map(({ ZDXXBH }) => String(ZDXXBH))
  switch (fieldTypeOf(field)) {
    case followUpFieldType.singleChoice:
      return chosen[0] ?? String(field.XXBH ?? '')
    case followUpFieldType.multipleChoice:
      return chosen
    default:
      return field.XXNR ?? ''
  }
}

/** The question as the server keeps it once it is answered. */
export function withAnswer(field: FollowUpField, answer: FollowUpAnswer): FollowUpField {
  const type = fieldTypeOf(field)
  if (type !== followUpFieldType.singleChoice && type !== followUpFieldType.multipleChoice)
    return isKnown(type) ? { ...field, XXNR: String(answer) } : field
  const chosen = [answer].flat()
  const zdxxxx = field.zdxxxx.map((option) => ({ ...option, IsChecked: chosen.includes(String(option.ZDXXBH)) }))
  const single = type === followUpFieldType.singleChoice && zdxxxx.find(({ IsChecked }) => IsChecked)
  return { ...field, zdxxxx, ...(single && { XXBH: single.ZDXXBH }) }
}

/** Whether an answer is required and missing. Nobody can answer a question of an unknown kind. */
export function isUnanswered(field: FollowUpField): boolean {
  const isChosen = field.zdxxxx.some(({ IsChecked }) => IsChecked)
  return isRequired(field) && isKnown(fieldTypeOf(field)) && !field.XXNR && !isChosen
}
