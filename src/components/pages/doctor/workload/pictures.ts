import { shipped } from '@/common/assetsConfig'

export const hintMark = shipped('/withdraw/tishi.png')
export const incomeMarks = {
  workload: shipped('/withdraw/jiesuan.png'),
  activity: shipped('/withdraw/shouru.png'),
  live: shipped('/withdraw/zhibo.png'),
  team: shipped('/withdraw/tuandui.png'),
}
export const withdrawSucceeded = shipped('/withdraw/withdraw-succeed.png')
