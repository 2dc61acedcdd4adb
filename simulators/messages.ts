/*
 * Holds example payloads in the shape that the push and link plug-ins deliver. The titles are more
 * than labels, because the test of these messages picks the user by them: one that contains （咨询师）
 * runs as a counselor, any other as a patient. A new message for counselors therefore needs that
 * mark, with its full-width brackets.
 */
import type { DeepLink } from '@/nativeplugins/youMengLinkPlugin'
import type { PushMessage } from '@/nativeplugins/youMengPushPlugin'

/** A message of every kind that the app knows, about the sample data. The panel sends them as they are or changed. */
export const samplePushes: readonly { title: string; message: PushMessage }[] = [
  { title: '社区文章', message: { push_type: 'BBSTOPIC', title: '早餐这样搭配，餐后血糖更平稳', id: 6001 } },
  { title: '百科', message: { push_type: 'BBSWIKI', id: 101 } },
  { title: '社区视频', message: { push_type: 'BBSVIDEO', title: '燕麦粥煮多久最合适', id: 5900 } },
  { title: '直播', message: { push_type: 'BBSLIVE', id: 8101 } },
  {
    title: '商品',
    message: { push_type: 'SHOPINFO', id: 111, productType: 'normal', promotionId: '', groupActivityId: '' },
  },
  { title: '网页', message: { push_type: 'WEBVIEWINFO', weburl: '/static/html/service.html' } },
  { title: '周报列表', message: { push_type: 'WEEKREPORT' } },
  { title: '控糖达人', message: { push_type: 'GLUCOSE_TALENT' } },
  { title: '服务器动作', message: { push_type: 'SCRIPT_SRC', script_src: '{"kind":"toChatMessage"}' } },
  { title: '控糖方案（患者）', message: { push_type: 'NOTIFICATION_SCHEME' } },
  {
    title: '患者血糖危急（咨询师）',
    message: {
      push_type: 'NOTIFICATION_CRISIS',
      BbsuserId: 20003,
      UserId: 1_020_003,
      SsoId: '2020003',
      Workload: 0,
      UserRemark: '',
    },
  },
  { title: '咨询师来信（患者）', message: { push_type: 'NOTIFICATION_MESSAGE_1' } },
  { title: '患者来信（咨询师）', message: { push_type: 'NOTIFICATION_MESSAGE_2' } },
  { title: '新的血糖数据', message: { push_type: 'PATIENT_NEW_GLUCOSE', xtbh: 200_030_016 } },
]

/**
 * Leads to the same product as the SHOPINFO push message. The fields match, but the kind stands in
 * `link_type` instead of `push_type`, and all of it sits under `linkData.param`.
 */
export const sampleLink: DeepLink = {
  linkData: { param: { link_type: 'SHOPINFO', id: 111, productType: 'normal', promotionId: '', groupActivityId: '' } },
}
