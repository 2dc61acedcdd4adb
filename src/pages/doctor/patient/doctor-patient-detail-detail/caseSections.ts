import type { CaseSectionNumber } from '@/api/caseRecord'

/** The parts of a case record, each known by its colour. */
export const caseSections = [
  { number: 1, title: '基础信息', color: '#b0cd93' },
  { number: 2, title: '身体指标', color: '#ffc600' },
  { number: 3, title: '以往病史', color: '#95d3ce' },
  { number: 4, title: '用药记录', color: '#f6846a' },
  { number: 5, title: '病例备注', color: '#eee8aa' },
  { number: 6, title: '备注图片', color: '#9d9fff' },
] as const satisfies { number: CaseSectionNumber; title: string; color: `#${string}` }[]
