import { noticeSettingEndpoints } from '@/api/noticeSetting'
import { sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { criticalValuesOf, followersOf } from './data'

export default function noticeSetting({ main, newApi, world }: LocalServers) {
  newApi.onGet(noticeSettingEndpoints.isSubWx, (_, user) => followersOf(world).has(user))

  main.onGet(noticeSettingEndpoints.GetPatientSugarCrisis, ({ ysbh }, user) => {
    // A patient without a meter does not know his user number.
    if (Number(ysbh) && !sameId(ysbh, user.userNumber)) refuse(refusalCode.refused, '无权查看该用户的报警值')
    return criticalValuesOf(user)
  })
}
