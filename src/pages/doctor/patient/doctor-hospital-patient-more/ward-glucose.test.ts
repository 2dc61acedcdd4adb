import { expect, it } from 'vitest'
import { wardReadingsOf } from '../../../../../server/hospitalData/wardStays'
import { eventually, servers } from '../../../../../testing/app'
import { openPatientPage } from '../../../../../testing/openPatientPage'
import { hospitalData, type HospitalGlucoseRecord } from '@/api/hospitalData'

const reading = (GluTime: string, GluValue: string): HospitalGlucoseRecord => ({
  GluTime: `${GluTime}:00`,
  GluValue,
  GluRange: '正常',
  GluType: '空腹',
  DeptName: '内分泌科',
  BedNo: '12床',
  HospitalNum: 2,
  Nurse: '周敏',
})

async function openWardTab(...readings: HospitalGlucoseRecord[]) {
  const patient = servers.world.users.sample('patient')
  wardReadingsOf(patient).splice(0, Infinity, ...readings)
  return { app: await openPatientPage(4), patient }
}

it("shows a patient's ward readings, this week's in a table, and leads to all of them", async () => {
  const { app, patient } = await openWardTab(
    reading('2024-03-05 06:30', '5.6'),
    reading('2024-03-04 21:30', '6.7'),
    reading('2024-03-04 06:30', '7.8'),
    reading('2024-02-20 06:30', '4.9'),
  )
  await eventually(() => expect(app.texts('.recent-ward h3')).toEqual(['2024-03-05', '2024-03-04']))
  await eventually(() => expect(app.texts('.ward-week tbody tr')).toHaveLength(7))
  const identity = { mobile: patient.phone, bbsid: String(patient.id) }
  expect(servers.sentTo(hospitalData.GetHospitalGlucoseListDataMultiIdentity)).toEqual(
    expect.arrayContaining([
      { ...identity, pageIndex: 1, pageSize: 3, startTime: '', endTime: '' },
      {
        ...identity,
        pageIndex: 1,
        pageSize: 99,
        startTime: '2024-03-04 00:00:00',
        endTime: '2024-03-10 23:59:59',
        timePeriod: '',
      },
    ]),
  )

  await app.tap('更多血糖数据')
  await app.sees('2024-02-20')
  await app.sees('4.9')
})

it('says that a week could not be loaded, not that nothing was measured', async () => {
  servers.faults.next(hospitalData.GetInHosptialGlucoseTableDataMultiIdentity, { status: 500 })
  const { app } = await openWardTab()
  await app.sees('加载失败')
  await app.tap('重试')
  await eventually(() => expect(app.text().match(/暂无相关数据/g)).toHaveLength(2))
})
