/*
 * Registers the answers to account requests on the server handles it receives. Reads are put
 * together from the user object and the data of other modules, while writes change that same
 * object directly or go through the password and SMS code helpers. A changed picture therefore
 * shows up in the next profile read without any further step.
 */
import { accountEndpoints, type UserInfo } from '@/api/account'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { meterOf } from '../glucoseMeter/data'
import { checkPassword, setPassword } from '../login/passwords'
import { smsCodesOf } from '../login/smsCodes'
import { pointsOf } from '../shopPoints/data'
import type { User } from '../world/users'
import { tagsOf } from './data'

/** A user's own record, picture, password and phone number. */
export default function account({ main, newApi, world, files }: LocalServers) {
  const recordOf = (user: User): UserInfo => ({
    name: user.name,
    headimg: user.avatar,
    integral: pointsOf(user),
    usertag: tagsOf(user),
  })

  newApi.patients.onGet(accountEndpoints.getUserInfo, (_, patient) => {
    // Spreading an undefined meter adds nothing, so a patient without one gets an answer with no
    // device key at all.
    const meter = meterOf(patient)
    return {
      ...recordOf(patient),
      ...(meter && { device: { number: meter.number, img: meter.img, name: meter.name, type: meter.type } }),
    }
  })
  newApi.counselors.onGet(accountEndpoints.getConsultantAccountInfo, (_, counselor) => recordOf(counselor))
  newApi.on(accountEndpoints.setHeadImg, ({ picCode }, user) => {
    user.avatar = files.keep(picCode)
  })

  // Answers with a mere boolean, so the digest itself stays on the server.
  newApi.onGet(accountEndpoints.isPwd, (_, { passwordDigest }) => !!passwordDigest)
  newApi.on(accountEndpoints.ChangePwd, ({ old, change }, user) => {
    checkPassword(user, old, '原密码错误')
    setPassword(user, change)
  })

  const codes = smsCodesOf(world)
  main.on(accountEndpoints.BindMobileSmsCode, ({ phone }) => codes.send('bindPhone', phone))
  main.on(accountEndpoints.UserBindMobile, ({ phone, phoneCode }, user) => {
    codes.use('bindPhone', phone, phoneCode)
    const owner = world.users.byLogin(phone)
    // The owner may be the caller, so confirming one's present number again passes. Another user's
    // number is refused before the record changes.
    if (owner && owner !== user) refuse(refusalCode.refused, '该手机号已绑定其他账号')
    user.phone = phone
  })

  // The version is cut at its first parenthesis: 2.3.1(45) is answered as 2.3.1.
  main.anyone.on(accountEndpoints.UpgradeLog, ({ version }) => [
    {
      Version: version.replace(/\(.*/, ''),
      Remark: '1. 血糖曲线更清晰，打开更快\n2. 血糖提醒可以按星期设置\n3. 修复了已知问题',
    },
  ])
}
