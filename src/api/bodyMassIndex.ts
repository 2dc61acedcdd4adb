/** With one decimal; empty where height or weight are unknown. */
export function bodyMassIndex(height: number | string, weight: number | string): string {
  const [cm, kg] = [Number(height), Number(weight)]
  return cm > 0 && kg > 0 ? (kg / (cm / 100) ** 2).toFixed(1) : ''
}

/** The Chinese standard, for an index with one decimal. */
export const bmiClasses = [
  { name: '偏瘦', range: '<=18.4', most: 18.4 },
  { name: '正常', range: '18.5~23.9', most: 23.9 },
  { name: '过重', range: '24.0~27.9', most: 27.9 },
  { name: '肥胖', range: '>=28.0', most: Infinity },
] as const

export const getBMIResultClassify = (index: string): string =>
  (index && bmiClasses.find(({ most }) => Number(index) <= most)?.name) || ''
