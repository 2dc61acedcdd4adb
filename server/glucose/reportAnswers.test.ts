/*
 * Tests the daily report and the consent to pass readings to the hospital, through the same
 * request functions that the app uses. The report test replaces the sample patient's readings with
 * three known ones, then checks grouping, paging, time bounds and access. The consent test follows
 * the stored state from 0 to 1.
 */
import { expect, it } from 'vitest'
import { glucoseEndpoints, type GlucoseReportQuery } from '@/api/glucose'
import { returnHospital } from '@/api/hospitalData'
import { patientInfo } from '@/api/patientInfo'
import { getNew, post, postNew } from '@/common/request'
import { useLocalServers } from '../../testing/localServers'
import { createReading, readingsOf } from './data'

const servers = useLocalServers()
const sample = () => servers.world.users.sample('patient')

const report = (query: Partial<GlucoseReportQuery> = {}) =>
  post(glucoseEndpoints.BloodSugarDataReport, {
    UserID: sample().userNumber,
    pageIndex: 1,
    pageSize: 7,
    startDate: '',
    endDate: '',
    timePeriod: '',
    ...query,
  })

it('reports the days with readings, newest first, by pages and within bounds', async () => {
  servers.signIn('patient')
  const patient = sample()
  // Empties the live array and refills it in place. The readings must go in newest first, because
  // the report keeps the order it finds.
  readingsOf(patient).splice(
    0,
    Infinity,
    createReading({ id: 3, patient, value: 8.5, period: '早餐前', time: '2024-03-05 07:30:00' }),
    createReading({ id: 2, patient, value: 'LOW', period: '早餐前', time: '2024-03-05 07:00:00' }),
    createReading({ id: 1, patient, value: 8.5, period: '早餐后', time: '2024-03-01 09:00:00' }),
  )

  const days = await report()
  expect(days.map(({ cdate }) => cdate)).toEqual(['2024-03-05', '2024-03-01'])
  // Both morning readings share one column. The same 8.5 is high here but normal after breakfast
  // on 1 March.
  expect(days[0]?.zcq).toEqual([
    { xtbh: 3, name: '8.5', type: '高', isCrisis: false },
    { xtbh: 2, name: 'LOW', type: '低', isCrisis: true },
  ])
  expect(days[1]).toMatchObject({ zcq: [], zch: [{ type: '正常' }] })
  // Pages count days, not readings: the second page of size 1 is 1 March, although 5 March has two
  // readings.
  expect(await report({ pageIndex: 2, pageSize: 1 })).toEqual([days[1]])
  expect(await report({ startDate: '2024-03-02 00:00:00', endDate: '2024-03-05 23:59:59' })).toEqual([days[0]])

  servers.signIn('counselor')
  expect(await report()).toEqual(days)
  // A patient may not open another patient's report.
  servers.signIn('patientWithoutPhone')
  await expect(report()).rejects.toMatchObject({ text: '无权查看该患者的资料' })
})

it('remembers the consent to send readings to the hospital', async () => {
  servers.signIn('patient')
  expect(await getNew(returnHospital.getReturnHospitalState)).toMatchObject({ isAgree: 0 })
  // A refused identity card leaves the consent to be given by the next call.
  await expect(postNew(patientInfo.setIDCardAndName, { name: '陈建国', idcard: '1' })).rejects.toMatchObject({
    code: 500,
  })
  await postNew(returnHospital.setReturnHospitalState, { isAgree: true })
  expect(await getNew(returnHospital.getReturnHospitalState)).toMatchObject({ isAgree: 1 })
})
