import { endpoint } from '@/common/endpoint'
import { meterNumber } from '@/common/ids'
import { flagOf, innerRowsOf, isRow, numberOf, rowOf, rowsOf, textOf, withTexts } from './answers'
import type { GlucoseMeterBinding } from './glucoseMeter'

/** A label that the company gives to a user, with its colour. */
export interface UserTag {
  tag_name: string
  tag_theme_color: string
}

export interface UserInfo {
  name: string
  /** Address of the head picture. */
  headimg: string
  /** Balance of 禾点 points. */
  integral: number
  usertag: UserTag[]
  /** Absent while no meter is bound, and for a counselor. */
  device?: GlucoseMeterBinding
}

function readUser(answer: unknown): UserInfo | null {
  if (!answer) return null
  const row = rowOf(answer)
  const { integral, usertag, device } = row
  return {
    ...withTexts(row, 'name', 'headimg'),
    integral: numberOf(integral) ?? 0,
    usertag: innerRowsOf(usertag).map((tag) => withTexts(tag, 'tag_name', 'tag_theme_color')),
    device: isRow(device)
      ? { ...withTexts(device, 'img', 'name', 'type'), number: meterNumber(textOf(device.number)) }
      : undefined,
  }
}

/** The user's own account: name, picture, password and phone number. */
export const accountEndpoints = {
  getUserInfo: endpoint.getNew<void, UserInfo | null>('/MyHome/getUserInfo/v1', readUser),
  /** The counselor's own record. */
  getConsultantAccountInfo: endpoint.getNew<void, UserInfo | null>('/MyHome/getConsultantAccountInfo', readUser),
  /** The picture as Base64. */
  setHeadImg: endpoint.postNew<{ picCode: string }, void>('/MyHome/setHeadImg'),
  /** Whether the account has a password. */
  isPwd: endpoint.getNew<void, boolean>('/user/isPwd', flagOf),
  /** The old and the new password, each as its MD5 in hexadecimal digits. */
  ChangePwd: endpoint.postNew<{ old: string; change: string }, void>('/user/ChangePwd'),
  /** Sends a code to the phone. The field `code` stays empty. */
  BindMobileSmsCode: endpoint.post<{ phone: string; code: '' }, void>('/RegisterBBSUser/BindMobileSmsCode/2.9.3/'),
  /** The token says whether a phone is bound, so refresh it afterwards. */
  UserBindMobile: endpoint.post<{ phone: string; phoneCode: string }, void>('/RegisterBBSUser/UserBindMobile/2.9.3/'),
  /** `version`: "native version(resource version)"; `Remark` has line breaks. */
  UpgradeLog: endpoint.post<{ version: string }, { Version: string; Remark: string }[]>(
    '/AppAbout/UpgradeLog/2.9.3/',
    (answer) => rowsOf(answer).map((row) => withTexts(row, 'Version', 'Remark')),
  ),
}

declare module '@/common/events' {
  interface AppEvents {
    /** The user record as the 我的 tab now holds it; without a name after a logout. */
    EVENT_USER_INFO_CHANGE: UserInfo
  }
}
