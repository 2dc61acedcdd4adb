import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { sendHttp } from './http'
import { currentPlace } from './location'

vi.mock('./http')

const shanghai = { latitude: 31.1774276, longitude: 121.5272106 }
const geocoderAnswers = (statusCode: number, data: unknown) =>
  vi.mocked(sendHttp).mockResolvedValue({ statusCode, data, header: {} })

function phoneAnswers(answer: { coords: object } | { code: number }) {
  const getCurrentPosition = (found: (position: unknown) => void, failed: (error: unknown) => void) =>
    'coords' in answer ? found(answer) : failed(answer)
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition } })
}

beforeEach(() => phoneAnswers({ coords: shanghai }))
afterEach(() => vi.unstubAllGlobals())

it('gives the position on Chinese maps and the names of its place', async () => {
  geocoderAnswers(200, { province: '上海市', city: '上海市' })
  const place = await currentPlace()
  expect(place).toMatchObject({ province: '上海市', city: '上海市' })
  expect(place.latitude).toBeCloseTo(31.175304, 6)
  expect(place.longitude).toBeCloseTo(121.5315419, 6)
  expect(vi.mocked(sendHttp).mock.lastCall?.[0].data).toEqual({ latitude: place.latitude, longitude: place.longitude })
})

it('leaves a position abroad as it is and a missing province empty', async () => {
  const berlin = { latitude: 52.52, longitude: 13.405 }
  phoneAnswers({ coords: berlin })
  geocoderAnswers(200, { city: 'Berlin' })
  expect(await currentPlace()).toEqual({ ...berlin, province: '', city: 'Berlin' })
})

it.each([
  [1, 'refused'],
  [2, 'failed'],
  [3, 'timeout'],
])("the phone's code %i means %s", async (code, reason) => {
  phoneAnswers({ code })
  await expect(currentPlace()).rejects.toMatchObject({ name: 'DeviceFailure', reason })
})

it.each([
  [500, {}],
  [200, 'no JSON'],
  [200, {}],
  [200, null],
])('an answer without names (%i, %j) is a failure', async (status, data) => {
  geocoderAnswers(status, data)
  await expect(currentPlace()).rejects.toMatchObject({ name: 'DeviceFailure', reason: 'failed' })
})
