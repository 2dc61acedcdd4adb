import { checkLogin, checkLoginAndBindDoctor } from '@/common/loginUtil'
import type { Loaded } from '@/mixin/useLoaded'
import type { MyTab } from './useMyTab'

let waiting: ReturnType<typeof setTimeout> | undefined

/** Acts a moment after the tap; guests log in first. Of two quick taps only the second counts. */
export function withLogin(act: () => unknown): void {
  checkLogin({
    success() {
      clearTimeout(waiting)
      waiting = setTimeout(act, 300)
    },
    fail: () => console.log('login cancelled'),
  })
}

/** `withLogin` for what only patients have. A guest who turns out to be a counselor only sees their own tab. */
function withPatient(tab: MyTab, act: () => Promise<void>): void {
  withLogin(() => {
    if (!tab.isDoctor) void act()
  })
}

/** Waits for a record if the user taps before it has loaded. Undefined if it cannot be loaded. */
export async function known<Answer>(record: Loaded<Answer>): Promise<Answer | undefined> {
  if (record.data === undefined) await record.reload()
  return record.data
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

/** Opens the counselor's team, or the page to apply for one. */
export async function openTeam({ screen, groupInfo }: MyTab): Promise<void> {
  const team = await known(groupInfo)
  if (!team) return
  if (team.teamId) screen.open('/pages/doctor/group/doctor-group-info/doctor-group-info', { teamId: team.teamId })
  else screen.open('/pages/doctor/group/doctor-group-apply/doctor-group-apply')
}

/** Guests may open them, too, and see fewer settings. */
export function openSettings({ screen, userInfo }: MyTab): void {
  const { name, headimg, integral } = userInfo.data ?? {}
  screen.open('/pages/my/setting/user-setting/user-setting', { name, headimg, integral })
}
