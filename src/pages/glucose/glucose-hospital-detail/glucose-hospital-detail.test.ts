/*
 * Checks the page of readings taken on a hospital ward, as a list by day and as a report table.
 * `openWard` puts readings into the simulated server's data and then opens the page, and `rows`
 * turns the rendered list into short texts to compare. Two tests replace the report's answer
 * instead, to cover an empty text and a repeated day.
 */
import { expect, it } from 'vitest'
import { wardReadingsOf } from '../../../../server/hospitalData/wardStays'
import { eventually, openApp, servers } from '../../../../testing/app'
import { hospitalData, type HospitalGlucoseRecord } from '@/api/hospitalData'
import { events } from '@/common/events'

const route = '/pages/glucose/glucose-hospital-detail/glucose-hospital-detail'

/**
 * `GluTime` takes day and time only: '03 06:30' becomes '2024-02-03 06:30:00'.
 */
const reading = (
  GluTime: string,
  GluValue: string | number,
  GluRange: HospitalGlucoseRecord['GluRange'],
  GluType = '空腹',
): HospitalGlucoseRecord => ({
  GluTime: `2024-02-${GluTime}:00`,
  GluValue,
  GluRange,
  GluType,
  DeptName: '内分泌科',
  BedNo: '12床',
  HospitalNum: 2,
  Nurse: '周敏',
})

async function openWard(...readings: HospitalGlucoseRecord[]) {
  // Changes the array in place, because the server keeps reading from that same one. Without
  // arguments it is left empty.
  wardReadingsOf(servers.world.users.sample('patient')).splice(0, Infinity, ...readings)
  return openApp(route, { as: 'patient' })
}

/**
 * Joins heading, value and time with '|'. A part that is missing gives an empty text, so the
 * second reading of a day, which has no heading, starts with '|'.
 */
const rows = () =>
  [...document.querySelectorAll('.day-list__row')].map((row) =>
    ['h2', '.reading-card__value', '.reading-card__time']
      .map((part) => row.querySelector(part))
      .map((part) => part?.textContent.replace(/\s+/g, ' ').trim() ?? '')
      .join('|'),
  )

it('shows the ward readings by day, in the words and with the marks of the hospital', async () => {
  // Values come as numbers, as numeric texts or as plain words: 11.25 is shown as 11.3, while
  // '外出检查' gets neither mark nor unit.
  const app = await openWard(
    reading('03 06:30', 11.25, '高'),
    reading('02 21:50', '外出检查', '其它', '睡前'),
    reading('02 06:30', '3.2', '低'),
  )
  await eventually(() =>
    expect(rows()).toEqual([
      '2024-02-03|11.3↑高血糖mmol/L|空腹 06:30',
      '2024-02-02|外出检查|睡前 21:50',
      '|3.2↓低血糖mmol/L|空腹 06:30',
    ]),
  )
  await app.sees('修改关联信息')

  await app.tap('血糖报告')
  await eventually(() => expect(app.texts('tbody tr')).toEqual(['2024-02-03 周六11.3', '2024-02-02 周五3.2外出检查']))
  await app.tap('血糖列表')
  await eventually(() => expect(rows()).toHaveLength(3))
  // Two requests, both for the first page: the list loads on opening and again when its tab is
  // shown once more.
  expect(servers.sentTo(hospitalData.GetHospitalGlucoseListDataMultiIdentity)).toEqual(
    Array(2).fill({ mobile: '111', pageIndex: 1, pageSize: 10, startTime: '', endTime: '' }),
  )
})

it.each(['血糖列表', '血糖报告'])('says in %s that nothing was measured on a ward', async (tab) => {
  // Some servers send an empty text for an empty report.
  servers.faults.next(hospitalData.GetInHosptialGlucoseTableDataMultiIdentity, { body: '{"code":200,"data":""}' })
  const app = await openWard()
  await app.tap(tab)
  await app.sees('暂无数据')
  expect(document.querySelector('thead')).toBeNull()
})

it('shows both rows of a day that the patient spent on two wards', async () => {
  const report = ['5.6', '2.9'].map((value) => ({
    日期: '2024/2/3 0:00:00',
    空腹: [{ 血糖值: value, 高低值: '正常' }],
  }))
  // The report is JSON text inside the JSON answer, hence the two calls of `stringify`.
  servers.faults.next(hospitalData.GetInHosptialGlucoseTableDataMultiIdentity, {
    body: JSON.stringify({ code: 200, data: JSON.stringify(report) }),
  })
  const app = await openWard()
  await app.tap('血糖报告')
  for (const text of ['2024-02-03', '5.6', '2.9']) await app.sees(text)
})

it('shows nobody else’s readings once the patient has corrected who they are', async () => {
  await openWard(reading('03 06:30', 11.25, '高'))
  await eventually(() => expect(rows()).toHaveLength(1))
  // Swaps the reading on the server only; the page can learn of it just by loading again after the
  // event.
  wardReadingsOf(servers.world.users.sample('patient')).splice(0, 1, reading('01 06:30', 5.6, '正常'))
  events.emit('SetPatientIDCardSuccess', {})
  await eventually(() => expect(rows()).toEqual(['2024-02-01|5.6达标mmol/L|空腹 06:30']))
})
