/*
 * Tests the blood pressure list page with its meter, target, curve and plan against simulated
 * servers. Tests either change the simulated world before or after opening the page or queue a
 * fault, then check the visible text and the requests that were sent. Queued faults must be in
 * place before `openApp`, since the page loads its data on opening.
 */
import { expect, it } from 'vitest'
import { pressurePlanOf, pressuresOf } from '../../../../server/bloodPressure/data'
import { bpMetersOf } from '../../../../server/bpDevice/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { bloodPressureEndpoints } from '@/api/bloodPressure'
import { bpDeviceEndpoints } from '@/api/bpDevice'
import { events } from '@/common/events'

const page = '/pages/patient/patient-bloodpressure-list/patient-bloodpressure-list'
const { listBloodPressures, delBloodPressures, bloodpRessuresLine, getBRStandard } = bloodPressureEndpoints
const patient = () => servers.world.users.sample('patient')
const rows = () => [...document.querySelectorAll('.pressure-row')]

it('deletes what was entered by hand, once the user is sure', async () => {
  const app = await openApp(page, { as: 'patient' })
  await eventually(() => expect(rows()).toHaveLength(10))
  const byHand = pressuresOf(patient())
    .slice(0, 10)
    .filter(({ dataSource }) => dataSource === 82)
  // Among the ten rows shown, just those entered by hand have a button, so the first 删除 belongs to
  // `byHand[0]`.
  expect(document.querySelectorAll('.pressure-list__row button')).toHaveLength(byHand.length)
  await app.tap('删除')
  await app.sees('确认要删除吗')
  await app.tap('取消')
  // Cancelling the question must not send anything.
  expect(servers.sentTo(delBloodPressures)).toEqual([])
  await app.tap('删除')
  await app.tap('确定')
  await app.sees('删除成功')
  expect(servers.sentTo(delBloodPressures)).toEqual([{ id: byHand[0]?.id }])
  expect(pressuresOf(patient())).not.toContain(byHand[0])
})

it('offers to bind a meter while there is none, and follows when one is bound', async () => {
  const meters = bpMetersOf(servers.world)
  // Empties the world's own array in place and keeps the meters, so that pushing them back later
  // makes one bound again.
  const own = meters.splice(0, Infinity)
  const app = await openApp(page, { as: 'patient' })
  await app.sees('绑定血压计')
  expect(app.text()).not.toContain('（已绑定）')
  // Counted before the event, so the growth below shows that the list was read again because of
  // it.
  const before = servers.sentTo(listBloodPressures).length
  meters.push(...own)
  events.emit('BindSphygmomanometerDeviceSuccess', {})
  await app.sees('沃岚晴测电子血压计（已绑定）')
  expect(app.text()).not.toContain('绑定血压计')
  expect(servers.sentTo(listBloodPressures).length).toBeGreaterThan(before)
})

// No data, an empty string and an empty object all have to be taken as "no meter", not as an error
// or a bound one.
it.each(['{"code":200}', '{"code":200,"data":""}', '{"code":200,"data":{}}'])(
  'offers to bind a meter when the server tells of none by %s',
  async (body) => {
    servers.faults.next(bpDeviceEndpoints.getUserBPDeviceInfo, { body })
    const app = await openApp(page, { as: 'patient' })
    await app.sees('绑定血压计')
  },
)

it('reads meter and target again with the list when all have failed', async () => {
  // Three failures are enough for list, meter and target; a single tap on 重试 must then bring back
  // all of them.
  servers.faults.next('/', { status: 500, times: 3 })
  const app = await openApp(page, { as: 'patient' })
  await app.tap('重试')
  await app.sees('沃岚晴测电子血压计（已绑定）')
  await app.sees('110~130（收缩压）')
})

it('asks for the days that are chosen, and again when they are tapped again', async () => {
  const app = await openApp(page, { as: 'patient' })
  await app.tap('血压曲线')
  await eventually(() => expect(servers.sentTo(bloodpRessuresLine)).toHaveLength(1))
  // The second tap changes nothing in the choice, yet must ask again. Empty dates stand for all
  // days, while the first question covers seven days, 28 February to 5 March in a leap year.
  for (const range of ['全部', '全部']) await app.tap(range)
  const bbsid = String(patient().id)
  await eventually(() =>
    expect(servers.sentTo(bloodpRessuresLine)).toEqual([
      { bbsid, start: '2024-02-28', end: '2024-03-05' },
      { bbsid, start: '', end: '' },
      { bbsid, start: '', end: '' },
    ]),
  )
})

it('shows an unknown target as unknown, and the plan in its place', async () => {
  servers.faults.next(getBRStandard, { status: 500 })
  const evening = { WeekId: 7, WeekName: '星期日', TimeRangeId: 3, NeedTest: 1 }
  // None of these may mark a cell: the first needs no test, the second has a weekday beyond 7 and
  // the third a time range beyond 3.
  const odd = [
    { ...evening, WeekId: 1, NeedTest: 0 },
    { ...evening, WeekId: 8 },
    { ...evening, TimeRangeId: 4 },
  ]
  pressurePlanOf(patient()).plans = [evening, ...odd]
  const app = await openApp(page, { as: 'patient' })
  await app.sees('--（舒张压） --（收缩压）')
  await app.tap('血压方案')
  await app.sees('星期日')
  // Collects the positions of the filled cells. Seven days by three time ranges make 21 cells, and
  // day 7 with range 3 is the last, at index 20.
  const planned = [...document.querySelectorAll('.week-plan td')].flatMap((cell, index) =>
    cell.textContent.trim() ? [index] : [],
  )
  expect(planned).toEqual([20])
})
