import type { SignFissionInfo } from '@/api/signFission'

type Progress = SignFissionInfo['userprogress']

/** What one collects sign-ins for, in the shop. */
export const meterKit = { name: '180元血糖仪套装', proId: 104 } as const

/** How high the circle is in which the prize stands, and how much of it can be seen from the beginning. */
export const circleHeight = 500
const firstBand = 40

/** How far below the circle's upper edge the prize is still covered; it comes to light from above. */
export const getWaterRippleTop = ({ current, total }: Progress): number =>
  Math.min(circleHeight, Math.floor((total && current / total) * circleHeight) + firstBand)

/** The record after the user's own sign-in: a day counts no more than it can bring, the goal all of it. */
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

/** A friend's record after he was helped. */
export const withHelp = (info: SignFissionInfo, gain: number): SignFissionInfo => ({
  ...withGain(info, gain),
  is_speed: true,
})

const withGain = (info: SignFissionInfo, gain: number): SignFissionInfo => ({
  ...info,
  userprogress: { ...info.userprogress, current: info.userprogress.current + gain },
})
