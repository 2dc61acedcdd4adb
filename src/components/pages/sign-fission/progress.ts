import type { SignFissionInfo } from '@/api/signFission'

type Progress = SignFissionInfo['userprogress']

/** The prize for enough sign-ins, as the shop knows it. */
export const meterKit = { name: '180元血糖仪套装', proId: 104 } as const

/** The height of the circle with the prize, and of its upper part that is uncovered from the beginning. */
export const circleHeight = 500
const firstBand = 40

/** The height of the uncovered part of the prize. It grows downwards with each sign-in. */
export const getWaterRippleTop = ({ current, total }: Progress): number =>
  Math.min(circleHeight, Math.floor((total && current / total) * circleHeight) + firstBand)

/** The record after the user's own sign-in. What counts for today has a limit, what counts for the prize has none. */
export function withOwnSignIn(info: SignFissionInfo, gain: number): SignFissionInfo {
  const { userprogress, today } = withGain(info, gain)
  const { current, total } = today
  return {
    ...info,
    userprogress: {
      ...userprogress,
      isComplete: userprogress.isComplete || userprogress.current >= userprogress.total,
    },
    today: { ...today, current: Math.min(current + gain, total), is_sign: true },
  }
}

/** A friend's record after the user has helped them. */
export const withHelp = (info: SignFissionInfo, gain: number): SignFissionInfo => ({
  ...withGain(info, gain),
  is_speed: true,
})

const withGain = (info: SignFissionInfo, gain: number): SignFissionInfo => ({
  ...info,
  userprogress: { ...info.userprogress, current: info.userprogress.current + gain },
})
