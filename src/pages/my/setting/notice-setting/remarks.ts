import type { CriticalValues } from '@/api/noticeSetting'
import { noValue } from '@/common/numberFormat'

/** The text behind the name of a kind of message. Kind 1 is the glucose alarm, with its limits. */
export function remarkOf(id: number, isDoctor: boolean, limits?: CriticalValues): string {
  if (id === 1) return `(当前：${limits?.sugarLow ?? noValue}~${limits?.sugarHigh ?? noValue}mmol/L，超出会提醒)`
  if (id === 2 && isDoctor) return '(所管理的患者每次测血糖都会通知您)'
  if (id === 3) return isDoctor ? '(所管理的患者新留言都会通知您)' : '(咨询师有新留言会通知您)'
  return ''
}
