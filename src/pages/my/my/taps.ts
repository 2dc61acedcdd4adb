import * as setting from '@/api/setting'
import { umaAppMyEvent } from '@/common/analytics/eventTables'
import { checkBindPhone, checkLogin, checkLoginAndBindDoctor } from '@/common/loginUtil'
import { postNew } from '@/common/request'
import { isBindDevice } from '@/common/storage'
import * as toast from '@/common/toast'
import type { Loaded } from '@/mixin/useLoaded'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import type { MyTab } from './useMyTab'

let waiting: ReturnType<typeof setTimeout> | undefined

/** Acts for a logged-in user, a moment after the tap; a guest logs in first. Of two quick taps the second counts. */
export function withLogin(act: () => void): void {
  checkLogin({
    success() {
      clearTimeout(waiting)
      waiting = setTimeout(act, 300)
    },
    fail: () => console.log('login cancelled'),
  })
}

/** The same for what only patients have: a guest may turn out to be a counselor, and then sees the own tab. */
function withPatient(tab: MyTab, act: () => Promise<void>): void {
  withLogin(() => {
    if (!tab.isDoctor) void act()
  })
}

/** Whoever has just logged in may tap before the record is there; undefined when it does not come. */
async function known<Answer>(record: Loaded<Answer>): Promise<Answer | undefined> {
  if (record.data === undefined) await record.start()
  return record.data
}

const openOrders = ({ screen }: MyTab, orderType: '' | '6') => screen.open('/pages/shop/order/order', { orderType })
const openCoupons = ({ screen }: MyTab) => screen.open('/pages/shop/user/coupon/coupon')

/** The taps on the counts, by role and place in the grid; the role is the one that the user has after the login. */
export function tapCount(tab: MyTab, index: number): void {
  const markRead = () => {
    const { id = 0 } = tab.oneGridList[index] ?? {}
    if (id) postNew(setting.setIconState, { id }, { hideLoading: false }).catch(() => {}) // the red dot stays
  }

  const counselorTaps = [
    async () => {
      const { isAdmin, teamId } = (await known(tab.groupInfo)) ?? {}
      tab.screen.open('/pages/doctor/workload/workload-main/workload-main', {
        withdrawType: 'personalWithdraw',
        isGroupAdmin: isAdmin,
        teamId,
      })
      trigger(umaAppMyEvent.main_me_clickMyprofit)
    },
    () => tab.screen.open('/pages/notify/notify-index'),
    () => {
      openOrders(tab, '')
      trigger(umaAppMyEvent.event_me_order)
    },
    () => {
      openCoupons(tab)
      trigger(umaAppMyEvent.event_me_coupon)
    },
  ]
  const patientTaps = [
    () => {
      markRead()
      if (!isBindDevice()) return toast.show('未绑定血糖仪')
      tab.screen.open('/pages/glucose/glucose-detail/glucose-detail')
      tab.loadAll()
    },
    () => {
      markRead()
      void openChats(tab)
    },
    () => openOrders(tab, ''),
    () => openCoupons(tab),
    () => openOrders(tab, '6'),
  ]
  withLogin(() => void (tab.isDoctor ? counselorTaps : patientTaps)[index]?.())
}

async function openChats(tab: MyTab): Promise<void> {
  const consultant = await known(tab.consultantInfo)
  if (consultant === null) tab.screen.open('/pages/patient/patient-select-consultant/patient-select-consultant')
  if (!consultant || !tab.screen.isOnTop()) return
  checkBindPhone({
    success() {
      if (consultant.bbsId === 0) toast.show('咨询师信息获取失败')
      else tab.screen.open('/pages/notify/notify-index')
    },
  })
}

export function tapGlucoseMeter(tab: MyTab): void {
  withPatient(tab, async () => {
    const user = await known(tab.userInfo)
    if (!user) return
    if (!user.device) return tab.screen.open('/pages/my/setting/bind-device/bind-device')
    const { number, img, name, type } = user.device
    tab.screen.open('/pages/my/setting/unbind-device/unbind-device', { number, img, name, type })
  })
}

export function tapPressureMeter(tab: MyTab): void {
  withPatient(tab, async () => {
    const meter = await known(tab.bpDeviceInfo)
    if (meter)
      tab.screen.open('/pages/patient/patient-bloodpressure-device/patient-bloodpressure-device', { IMEI: meter.IMEI })
    else if (meter === null) tab.screen.open('/pages/patient/patient-bloodpressure-bind/patient-bloodpressure-bind')
  })
}

export function tapConsultant(tab: MyTab): void {
  const openCounselor = async () => {
    const card = await known(tab.consultantInfo)
    if (!card) return tab.loadAll()
    if (card.show_team) tab.screen.open('/pages/doctor/team-info/team-info', { id: card.teamid })
    else tab.screen.open('/pages/doctor/doctor-info/doctor-info', { id: card.id, docBbsid: card.doc_bbsid })
  }
  checkLoginAndBindDoctor({ success: () => void openCounselor() })
}

export function tapTeam(tab: MyTab): void {
  withLogin(() => void openTeam(tab))
}

async function openTeam(tab: MyTab): Promise<void> {
  const team = await known(tab.groupInfo)
  if (!team) return
  if (team.teamId) tab.screen.open('/pages/doctor/group/doctor-group-info/doctor-group-info', { teamId: team.teamId })
  else tab.screen.open('/pages/doctor/group/doctor-group-apply/doctor-group-apply')
}

/** Also for a guest, who sees fewer settings. */
export function openSettings(tab: MyTab): void {
  const { name, headimg, integral } = tab.userInfo.data ?? {}
  tab.screen.open('/pages/my/setting/user-setting/user-setting', { name, headimg, integral })
}

const becomeCounselor = 2

/** The taps on the shortcuts, by role and place as above. */
export function tapShortcut(tab: MyTab, index: number): void {
  const { screen } = tab
  if (index === becomeCounselor && !tab.isDoctor)
    return screen.open('/pages/login/login-regist-counselor/login-regist-counselor')

  const openNotices = () => screen.open('/pages/my/setting/notice-setting/notice-setting')
  const counselorTaps = [
    () => screen.open('/pages/doctor/info/doctor-info'),
    () => void openTeam(tab),
    () => screen.open('/pages/doctor/critical/doctor-patient-critical/doctor-patient-critical'),
    () => screen.open('/pages/doctor/teach-live/teach-live'),
    () => screen.open('/pages/my/setting/submit-tips/submit-tips'),
    openNotices,
  ]
  const patientTaps = [
    () => screen.open('/pages/patient/patient-base-info/patient-base-info'),
    () => screen.open('/pages/my/setting/share-device/share-device'),
    undefined,
    () => {
      if (isBindDevice()) screen.open('/pages/my/setting/user-glucose-time/user-glucose-time')
      else toast.show('未绑定血糖仪')
    },
    openNotices,
  ]
  withLogin(() => (tab.isDoctor ? counselorTaps : patientTaps)[index]?.())
}
