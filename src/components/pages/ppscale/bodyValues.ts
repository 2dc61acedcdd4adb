import type { BodyField } from '@/api/bodyFields'

interface BodyValue {
  name: string
  unit?: string
  /** Its index for `getRangeData`. */
  grade?: number
}

/** What a scale measures besides the weight, in the order of the screen. */
export const bodyValues = {
  ppBMI: { name: 'BMI', grade: 0 },
  ppBodyfatPercentage: { name: '体脂率', unit: '%', grade: 1 },
  ppVFAL: { name: '内脏脂肪', unit: '级', grade: 2 },
  ppVFPercentage: { name: '皮下脂肪', unit: '%' },
  ppBMR: { name: '基础代谢', unit: '千卡', grade: 4 },
  ppWaterPercentage: { name: '体水分', unit: '%', grade: 5 },
  ppBonePercentage: { name: '骨骼肌率', unit: '%' },
  ppBoneKg: { name: '骨量', unit: '公斤', grade: 6 },
  ppProteinPercentage: { name: '蛋白质', unit: '%', grade: 7 },
  ppMuscleKg: { name: '肌肉量', unit: '公斤', grade: 9 },
  ppLoseFatWeightKg: { name: '去脂体重', unit: 'kg', grade: 8 },
  ppBodyAge: { name: '体年龄', unit: '岁' },
  ppBodyGrade: { name: '身材类型' },
  burningHeartRate: { name: '燃脂心率', unit: '次/分钟' },
  ppBodyScore: { name: '健康指数', unit: '分' },
} as const satisfies Record<Exclude<BodyField, 'ppWeightKg'>, BodyValue>
export type BodyValueField = keyof typeof bodyValues
