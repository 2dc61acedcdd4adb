import { perOwner } from '../world/collections'
import { daysBefore, readTime, timeText } from '../world/times'
import { isNew, type Patient, worldOf } from '../world/users'

/** What a counselor's lists tell of a patient besides the measurements. */
export const careOf = perOwner((patient: Patient, world) => {
  if (isNew(patient)) return { remark: '', joinedAt: timeText(world.now()), relatives: [], inviter: '' }
  const random = world.random('care', patient.id)
  const relatives = random.chance(0.25) ? random.whole(1, 3) : 0
  return {
    /** What the counselor has noted about the patient, or the server's note on how the patient came. */
    remark: random.chance(0.2) ? random.pick(remarks) : random.chance(0.3) ? random.pick(origins) : '',
    joinedAt: timeText(daysBefore(world.now(), daysInCare(random.whole(0, 900)))),
    relatives: ['晓东', '婷', '磊'].slice(0, relatives).map((name) => `${patient.name.charAt(0)}${name}`),
    inviter: random.chance(0.1) ? '护士长邀请' : '',
  }
})

/** Makes short times shorter, so that every counselor has some new patients. */
const daysInCare = (days: number): number => (days < 50 ? days % 10 : days)

/** For how many whole days the patient has had their counselor. */
export const daysWithCounselor = (patient: Patient): number =>
  Math.floor((worldOf(patient).now().getTime() - readTime(careOf(patient).joinedAt).getTime()) / 86_400_000)

const origins = ['系统推荐', '扫码关联', '扫描二维码', '扫码绑定'] as const
const remarks = ['3床', '胰岛素泵', '每周二复诊', '控糖营二期', '控糖营二期组长', '李主任转诊'] as const
