/*
 * Makes up a profile for each counselor and turns it into the record that the app reads.
 * `perOwner` keeps one object per counselor, so changes assigned to the result of `profileOf` are
 * there at the next call. `profileRecord` reads the account and this object anew each time and
 * therefore shows edits of either.
 */
import type { CounselorProfile } from '@/api/counselorProfile'
import { counselorBody } from '../bodyFat/data'
import { perOwner } from '../world/collections'
import { daysBefore, timeText } from '../world/times'
import { type Counselor, isNew } from '../world/users'

const doctorsStrengths = ['药物调整', '胰岛素方案', '低血糖的预防', '新糖友的起步指导', '并发症的早期筛查']
/**
 * Any position that begins with 护士 counts as a nurse, so 护士长 does too, while 营养师 must match
 * exactly. All others get the doctors' strengths.
 */
const strengthsOf = ({ position }: Counselor): readonly string[] =>
  position.startsWith('护士') ? ['胰岛素注射指导', '足部护理'] : position === '营养师' ? ['三餐搭配'] : doctorsStrengths

/** What counselors tell of themselves besides their account. */
export const profileOf = perOwner((counselor: Counselor, world) => {
  const { id, name } = counselor
  // Only established counselors draw from it, for their years, strength and registration day; a
  // new one registered one day ago.
  const random = world.random('counselor profile', id)
  return {
    nickname: name,
    introduction: isNew(counselor)
      ? ''
      : `从事糖尿病管理${random.whole(4, 25)}年，擅长${random.pick(strengthsOf(counselor))}。`,
    isRecommended: !isNew(counselor),
    heightCm: counselorBody.heightCm as number | null,
    weightKg: counselorBody.weightKg as number | null,
    /** Before the first patient came. */
    registeredAt: timeText(daysBefore(world.now(), isNew(counselor) ? 1 : random.whole(1500, 3000), 10, 20)),
  }
})

/**
 * `bbsname` is the nickname, which can be edited, and `name` that of the account. Empty texts
 * become null.
 */
export function profileRecord(counselor: Counselor): CounselorProfile {
  const { name, sex, birthDate, department, position, hospital } = counselor
  const { nickname, introduction, isRecommended, heightCm, weightKg, registeredAt } = profileOf(counselor)
  return {
    bbsname: nickname,
    name,
    gender: sex || null,
    birthDate: birthDate || null,
    heightCm,
    weightKg,
    introduction,
    isRecommendToUser: isRecommended,
    department: department || null,
    position: position || null,
    hospitalName: hospital || null,
    registerDate: registeredAt,
  }
}
