import type { CaseSectionNumber } from '@/api/caseRecord'

/** The parts of a case record. */
export const caseSections = [
  { number: 1, title: '基础信息' },
  { number: 2, title: '身体指标' },
  { number: 3, title: '以往病史' },
  { number: 4, title: '用药记录' },
  { number: 5, title: '病例备注' },
  { number: 6, title: '备注图片' },
] as const satisfies { number: CaseSectionNumber; title: string }[]
