/*
 * Takes counselors' applications and reports how they stand. An applicant asks for an SMS code,
 * then sends the form with it; the form creates a counselor or turns a known account into one,
 * sets the review to state 1 and logs the applicant in with a fresh token. The review lives on the
 * user, where the progress request reads it, while certificate and region go into a separate
 * record per counselor. Both steps first ask mayApply whether the number may apply.
 */
import { type CounselorApplication, registCounselor as endpoints } from '@/api/registCounselor'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { checkSignature, smsCodesOf } from '../login/smsCodes'
import { adminUserIdOf, type Counselor, type User } from '../world/users'
import { applicationOf, type Application } from './data'

/**
 * One object shared by all applicants: a verdict must replace a user's review, as judge does with
 * its copy, and not change the fields in place.
 */
const underReview = { state: 1, remark: '', msg: '审核中' }

const refused = (text: string) => refuse(refusalCode.refused, text)

/** Takes applications; each waits for its review from then on. */
export default function registCounselor({ main, world, files, issueToken }: LocalServers) {
  // An unknown number and a patient's number both get state 0.
  main.on(endpoints.CertReviewProgress, ({ mobile }) => {
    const user = world.users.byLogin(mobile)
    return user?.role === '1' ? user.review : { state: 0, remark: '', msg: '' }
  })
  main.on(endpoints.GetReviewDetail, (_, user) => {
    if (user.role !== '1') return []
    const { Certificate, HospitalProvince, HospitalCity } = applicationOf(user)
    return [
      {
        zxssj: user.phone,
        zxsmc: user.name,
        zxsxb: user.sex,
        csrq: user.birthDate,
        zw: user.position,
        zz: Certificate,
        sfmc: HospitalProvince,
        csmc: HospitalCity,
        yymc: user.hospital,
        HospitalDepartment: user.department,
      },
    ]
  })

  main.anyone.on(endpoints.UpCert, ({ piccode }) => files.keep(piccode))
  main.anyone.on(endpoints.HospitalInfo, ({ province, city }) => {
    const known = world.users.counselors().filter((user) => user.province === province && user.city === city)
    // The Set drops repeated names, as two counselors may share a hospital or work in one of the
    // two made up from the city's name. The order stays, so hospitals of known counselors come
    // first.
    const names = [...known.map(({ hospital }) => hospital), `${city}人民医院`, `${city}中医医院`]
    return [...new Set(names)].map((Hosname) => ({ Hosname }))
  })

  main.anyone.on(endpoints.RegisterSmsCode, ({ phone, timestamp, sign }) => {
    checkSignature(sign, phone + timestamp)
    // Asked before sending, so that a number which may not apply gets no SMS. RegisterDoctor asks
    // again, as the account can change between the two requests.
    mayApply(world.users.byLogin(phone))
    smsCodesOf(world).send('registerCounselor', phone)
  })
  main.anyone.on(endpoints.RegisterDoctor, (application) => {
    const { Mobile, SmsCode, DoctorName, HospitalName, Certificate } = application
    const known = world.users.byLogin(Mobile)
    mayApply(known)
    // Stands before the code is used, so an incomplete form is refused without touching the code.
    if (!DoctorName || !HospitalName || !Certificate) refused('资料不完整')
    smsCodesOf(world).use('registerCounselor', Mobile, SmsCode)
    const counselor = counselorFrom(application, known)
    Object.assign<Application, Application>(applicationOf(counselor), application)
    return issueToken(counselor)
  })

  /** Applicants who already have an account keep it. */
  function counselorFrom(application: CounselorApplication, known: User | undefined): Counselor {
    const told = {
      name: application.DoctorName,
      province: application.HospitalProvince,
      city: application.HospitalCity,
      hospital: application.HospitalName,
      department: application.HospitalDepartment,
      position: application.DoctorPosition,
      review: underReview,
    }
    if (!known) return world.users.addCounselor({ ...told, phone: application.Mobile })
    const adminUserId = adminUserIdOf(known)
    // Changes the account in place, so whatever already refers to this user sees the counselor.
    // The new role comes with hospitalId 0 and no counselor of their own.
    return Object.assign(known, { role: '1', adminUserId, hospitalId: 0, counselorId: undefined, ...told }) as Counselor
  }
}

/**
 * A counselor may apply again only in state 3, a refused application, or state 6. States 1 (under
 * review) and 2 (accepted) are turned away; unknown numbers and patients pass.
 */
function mayApply(user: User | undefined): void {
  if (user?.role === '1' && user.review.state !== 3 && user.review.state !== 6)
    refused('该手机号已经是咨询师，请直接登录')
}
