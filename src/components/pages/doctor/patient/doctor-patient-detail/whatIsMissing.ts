import type { ScreenHandle } from '@/platform/screenHandle'

/**
 * Most of what a counselor sees of a patient is kept under the patient's account. Only patients with a phone number
 * have one.
 */
export const noPhone = '该患者未绑定手机号,某些功能不可用'
export const noMeter = '该患者未绑定血糖仪,某些功能不可用'

const tell = (screen: ScreenHandle, content: string) =>
  screen.showModal({ title: '温馨提示', content, showCancel: false })
export const tellNoPhone = (screen: ScreenHandle) => tell(screen, noPhone)
export const tellNoMeter = (screen: ScreenHandle) => tell(screen, noMeter)
