/*
 * Lists the shortcuts of each role, with a picture and the action of a tap. Most actions come from
 * `to`, which only opens a page; the counselor's team and the time slots have functions of their
 * own, because they look at a record or the bound meter first. The order matters beyond looks: a
 * guest's tap is carried out by its place in the list of the role that logs in.
 */
import { assetsConfig } from '@/common/assetsConfig'
import { isBindDevice } from '@/common/storage'
import * as toast from '@/common/toast'
import { incomeMarks } from '@/components/pages/doctor/workload/pictures'
import type { PlainUrl } from '@/platform/navigation'
import { openTeam } from './taps'
import type { MyTab } from './useMyTab'

interface Shortcut {
  name: string
  picture: string
  isNew?: true
  /** A guest need not log in first. */
  isPublic?: true
  tap: (tab: MyTab) => unknown
}

const { userInfo, friends, become, gluTimeSpan, messageRemind, submitWiki } = assetsConfig.userMy
/**
 * Builds a tap action from an address. The screen comes from the tab at the time of the tap, so
 * these tables need no tab when the module loads.
 */
const to =
  (url: PlainUrl) =>
  ({ screen }: MyTab) =>
    screen.open(url)

/** Each role's shortcuts in their order. Guests see those of a patient. */
export const shortcuts: Readonly<Record<'counselor' | 'patient', readonly Shortcut[]>> = {
  counselor: [
    { name: '个人信息', picture: userInfo, tap: to('/pages/doctor/info/doctor-info') },
    { name: '团队信息', picture: become, tap: openTeam },
    {
      name: '危机提醒',
      picture: assetsConfig.patientInfo.crisis,
      tap: to('/pages/doctor/critical/doctor-patient-critical/doctor-patient-critical'),
    },
    { name: '直播患教', picture: incomeMarks.live, tap: to('/pages/doctor/teach-live/teach-live') },
    { name: '患教投稿', picture: submitWiki, isNew: true, tap: to('/pages/my/setting/submit-tips/submit-tips') },
    { name: '消息设置', picture: messageRemind, tap: to('/pages/my/setting/notice-setting/notice-setting') },
  ],
  patient: [
    { name: '个人信息', picture: userInfo, tap: to('/pages/patient/patient-base-info/patient-base-info') },
    { name: '家人共管', picture: friends, tap: to('/pages/my/setting/share-device/share-device') },
    {
      name: '成为咨询师',
      picture: become,
      isPublic: true,
      tap: to('/pages/login/login-regist-counselor/login-regist-counselor'),
    },
    { name: '测血糖时段', picture: gluTimeSpan, tap: openTimeSlots },
    { name: '消息设置', picture: messageRemind, tap: to('/pages/my/setting/notice-setting/notice-setting') },
  ],
}

function openTimeSlots({ screen }: MyTab): void {
  // Asked at each tap, so a meter bound in the meantime counts at once.
  if (isBindDevice()) screen.open('/pages/my/setting/user-glucose-time/user-glucose-time')
  else toast.show('未绑定血糖仪')
}
