import { button, colour, type Pictures, spot } from '../draw.ts'

const { theme, blue } = colour

/** A counselor's income and withdrawals. */
export const shipped: Pictures = {
  'withdraw/withdraw-succeed.png': button('check', theme, { size: 160, weight: 2.4 }),
  'withdraw/jiesuan.png': spot('chart', 'green'),
  'withdraw/shouru.png': spot('gift', 'red'),
  'withdraw/zhibo.png': spot('video', 'blue'),
  'withdraw/tuandui.png': spot('team', 'amber'),
  'withdraw/tishi.png': spot('info', 'blue'),
}

/** Pictures whose addresses the servers send: one for each kind of workload, and the banks' marks. */
export const remote: Pictures = {
  'app/img/workload/1.png': spot('patient', 'green'),
  'app/img/workload/2.png': spot('bag', 'amber'),
  'app/img/workload/3.png': spot('video', 'blue'),
  'app/img/workload/6.png': spot('calendar', 'green'),
  'app/img/workload/7.png': spot('book', 'red'),
  'app/img/bank/card.png': button('wallet', blue, { size: 96 }),
}
