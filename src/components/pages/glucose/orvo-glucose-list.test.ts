import { expect, it } from 'vitest'
import { createReading, type MeterValue, readingsOf } from '../../../../server/glucose/data'
import { eventually, openApp, servers } from '../../../../testing/app'
import { useListEnds } from '../../../../testing/listEnds'
import { glucoseEndpoints, type GlucoseRecord } from '@/api/glucose'
import { events } from '@/common/events'

const { BloodsugarList } = glucoseEndpoints
const scrollToEnd = useListEnds()

/** Opens the list of a patient who has only these readings, newest first: a value, its time in March and what else matters. */
async function openList(...given: [value: MeterValue, time: string, more?: Partial<GlucoseRecord>][]) {
  const patient = servers.world.users.sample('patient')
  const readings = readingsOf(patient)
  readings.splice(
    0,
    Infinity,
    ...given.map(([value, time, more], index) => ({
      ...createReading({ id: index + 1, patient, value, period: '早餐前', time: `2024-03-${time}:00` }),
      ...more,
    })),
  )
  return { app: await openApp('/pages/glucose/glucose-detail/glucose-detail', { as: 'patient' }), readings }
}

/** Each row as its date line, if it has one, and its value. */
const rows = () =>
  [...document.querySelectorAll('.day-list__row')].map((row) =>
    `${row.querySelector('h2')?.textContent ?? ''} ${row.querySelector('.glucose-value')?.firstChild?.textContent?.trim()}`.trim(),
  )
const shows = (...expected: string[]) => eventually(() => expect(rows()).toEqual(expected))

it('has one line for each date, whatever is loaded, filtered, edited or deleted', async () => {
  const { app, readings } = await openList(
    [5, '05 07:00'],
    [8, '04 21:00'],
    [5.1, '04 12:00'],
    [5.2, '04 07:00'],
    ...Array.from({ length: 7 }, (_, index): [number, string] => [6 + index / 10, `03 ${20 - index}:00`]),
    [5.5, '02 07:00'],
  )
  const firstPage = [
    '2024-03-05 5.0',
    '2024-03-04 8.0',
    '5.1',
    '5.2',
    '2024-03-03 6.0',
    '6.1',
    '6.2',
    '6.3',
    '6.4',
    '6.5',
  ]
  await shows(...firstPage)
  await scrollToEnd()
  await shows(...firstPage, '6.6', '2024-03-02 5.5')
  await app.sees('没有更多数据')

  events.emit('updateGlucoseData', { ...(readings[1] as GlucoseRecord), xtbz: '散步' })
  events.emit('deleteGlucoseData', readings[2] as GlucoseRecord)
  await shows('2024-03-05 5.0', '2024-03-04 8.0', '5.2', ...firstPage.slice(4), '6.6', '2024-03-02 5.5')
  events.emit('deleteGlucoseData', readings[1] as GlucoseRecord)
  await shows('2024-03-05 5.0', '2024-03-04 5.2', ...firstPage.slice(4), '6.6', '2024-03-02 5.5')

  await app.tap('高血糖')
  await shows('2024-03-04 8.0')
  expect(servers.sentTo(BloodsugarList).at(-1)).toEqual({
    UserID: String(readings[0]?.yhbh),
    pageIndex: 1,
    pageSize: 10,
    startDate: '',
    endDate: '',
    timePeriod: '',
    healthState: 'high',
  })
})

it.each<[string, MeterValue, Partial<GlucoseRecord>, string]>([
  ['a reading of a meter', 5.6, {}, '5.6 达标 mmol/L 早餐前 07:05 点选本次测量的外界因素'],
  ['a high one, entered by hand', 7.1, { dataSource: 66, xtbz: '' }, '7.1↑ 高血糖 mmol/L 早餐前 07:05 手动录入'],
  ["a meter's LO", 'LOW', {}, 'LOW 低血糖 mmol/L 早餐前 07:05 点选本次测量的外界因素 危'],
  [
    'factors and a remark of 9 characters',
    5.6,
    { bzImg: '1,3', xtbz: '一二三四五六七八九' },
    '5.6 达标 mmol/L 早餐前 07:05 过量饮食 运动 一二三四五六七八九',
  ],
  [
    'a remark of 10 characters',
    5.6,
    { xtbz: '一二三四五六七八九十' },
    '5.6 达标 mmol/L 早餐前 07:05 一二三四五六七八九十...',
  ],
  ["somebody else's", 5.6, { belong: '非本人', xtbz: null }, '5.6 达标 mmol/L 早餐前 07:05 非本人'],
  ['one without a mark', 5.6, { xtgd: '' }, '5.6 mmol/L 早餐前 07:05 点选本次测量的外界因素'],
])('shows %s', async (_, value, more, text) => {
  await openList([value, '05 07:05', more])
  await eventually(() => expect(rows()).toHaveLength(1))
  const card = document.querySelector('.reading-card')
  card?.querySelectorAll('[aria-hidden=true]:not(.glucose-value__arrow)').forEach((dim) => dim.remove())
  const texts = document.createTreeWalker(card as Element, NodeFilter.SHOW_TEXT)
  const words: string[] = []
  while (texts.nextNode()) words.push(texts.currentNode.textContent?.trim() ?? '')
  expect(words.filter(Boolean).join(' ').replace(' ↑', '↑')).toBe(text)
})

it('keeps its readings until the new ones are there, and says when they do not come', async () => {
  const { app, readings } = await openList([8, '05 07:00'], [5, '04 07:00'])
  await shows('2024-03-05 8.0', '2024-03-04 5.0')
  servers.faults.next(BloodsugarList, { status: 500, delayMs: 20 })
  await app.tap('高血糖')
  expect(rows()).toHaveLength(2)
  await app.sees('加载失败')
  expect(rows()).toHaveLength(2)
  await app.tap('重试')
  await shows('2024-03-05 8.0')

  readings.unshift({ ...(readings[0] as GlucoseRecord), xtbh: 9, xtsz: 9 })
  events.emit('GLUCOSE_ADD_SUCCESS', {})
  await shows('2024-03-05 9.0', '8.0')
})
