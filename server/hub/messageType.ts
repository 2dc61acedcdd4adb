import type { chatMessageType } from '@/common/chatTypes'

/** The codes of what these servers write themselves. */
export const messageType = {
  text: 1,
  picture: 2,
  voice: 3,
  questionnaire: 6,
  glucoseProgramme: 8,
  assistantAnswer: 1001,
} as const satisfies Partial<typeof chatMessageType>
