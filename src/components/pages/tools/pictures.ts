import { remote } from '@/common/assetsConfig'

export const toolPictures = {
  /** How a blood pressure is measured, step by step. */
  pressureUse: [1, 2, 3, 4, 5, 6].map((step) => remote(`/app/img/tools/pressure_use_${step}.png`)),
} as const
