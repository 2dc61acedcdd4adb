/*
 * Lets users change their password, phone number and picture, and tells what is new in a version.
 * Changes go straight to the user object, after the old password or the SMS code has been checked.
 */
import * as setting from '@/api/setting'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { checkPassword, setPassword } from '../login/passwords'
import { smsCodesOf } from '../login/smsCodes'

/** How a user logs in and is seen by others. */
export default function ownAccount({ main, newApi, world, files }: LocalServers) {
  const codes = smsCodesOf(world)

  newApi.onGet(setting.isPwd, (_, { passwordDigest }) => !!passwordDigest)
  newApi.on(setting.ChangePwd, ({ old, change }, user) => {
    checkPassword(user, old, '原密码错误')
    setPassword(user, change)
  })

  main.on(setting.BindMobileSmsCode, ({ phone }) => codes.send('bindPhone', phone))
  main.on(setting.UserBindMobile, ({ phone, phoneCode }, user) => {
    codes.use('bindPhone', phone, phoneCode)
    // Another account's number is refused, but users may bind their own number again.
    const owner = world.users.byLogin(phone)
    if (owner && owner !== user) refuse(refusalCode.refused, '该手机号已绑定其他账号')
    user.phone = phone
  })

  newApi.on(setting.setHeadImg, ({ picCode }, user) => {
    user.avatar = files.keep(picCode)
  })

  // Cuts the version at its first bracket: "2.4.0(31)" becomes "2.4.0".
  main.anyone.on(setting.UpgradeLog, ({ version }) => [
    {
      Version: version.replace(/\(.*/, ''),
      Remark: '1. 血糖曲线更清晰，打开更快\n2. 血糖提醒可以按星期设置\n3. 修复了已知问题',
    },
  ])
}
