import { expect, it } from 'vitest'
import { pageUrl } from '@/platform/navigation'
import { planRemarkOf } from '../../../../../server/sugarPlan/data'
import { eventually, openApp, servers } from '../../../../../testing/app'

const route = '/pages/doctor/patient/doctor-patient-detail-add-remark/doctor-patient-detail-add-remark'

it('shows the remark that a colleague has written meanwhile before one of the two stays', async () => {
  const patient = servers.world.users.sample('patient')
  const remark = planRemarkOf(patient)
  const open = () => openApp(pageUrl(route, { BbsuserId: patient.id, UserId: patient.userNumber }), { as: 'counselor' })
  await (await open()).type('备注', '早餐和晚餐后两小时各测一次血糖，连续测三天')
  const app = await open() // the phone has ended the app meanwhile
  await app.sees('已恢复上次未保存的内容')
  remark.text = '青霉素过敏'
  await app.tap('保存')
  await app.sees(remark.text)
  await app.tap('使用我填写的内容')
  await eventually(() => expect(remark.text).toBe('早餐和晚餐后两小时各测一次血糖，连续测三天'))
})
