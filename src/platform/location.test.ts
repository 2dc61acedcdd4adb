/*
 * Checks the way from the phone's position through the shift to Chinese map coordinates to the
 * geocoder's names, and the reason given when a step fails. Position, plug-in and geocoder are
 * faked; `nativeShell` gives nothing unless a test names a system, so most cases take the
 * browser's path.
 */
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { sendHttp } from './http'
import { currentPlace } from './location'
import { nativeShell } from './shell'

vi.mock('./http')
vi.mock('./shell')
const askPlugin = vi.hoisted(() => vi.fn())
vi.mock('@capacitor/geolocation', () => ({ Geolocation: { getCurrentPosition: askPlugin } }))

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
  // The shift moves the point by about 0.0021 degrees south and 0.0043 east.
  expect(place.latitude).toBeCloseTo(31.175304, 6)
  expect(place.longitude).toBeCloseTo(121.5315419, 6)
  // The geocoder must get the shifted position, not the one the phone gave.
  expect(vi.mocked(sendHttp).mock.lastCall?.[0].data).toEqual({ latitude: place.latitude, longitude: place.longitude })
})

it('leaves a position abroad as it is and a missing province empty', async () => {
  const berlin = { latitude: 52.52, longitude: 13.405 }
  phoneAnswers({ coords: berlin })
  geocoderAnswers(200, { city: 'Berlin' })
  expect(await currentPlace()).toEqual({ ...berlin, province: '', city: 'Berlin' })
})

// Code 2 is not in the table of reasons and so falls back to 'failed'.
it.each([
  [1, 'refused'],
  [2, 'failed'],
  [3, 'timeout'],
])("the phone's code %i means %s", async (code, reason) => {
  phoneAnswers({ code })
  await expect(currentPlace()).rejects.toMatchObject({ name: 'DeviceFailure', reason })
})

// Only a timeout on Android leads to a second try through the web view, which here answers with
// Shanghai. A refusal is final on either system.
it.each([
  ['android', 'OS-PLUG-GLOC-0010', 'found'],
  ['android', 'OS-PLUG-GLOC-0003', 'refused'],
  ['ios', 'OS-PLUG-GLOC-0010', 'timeout'], // its web view would ask the user once more
])('on %s, after the code %s of the plug-in, the place is %s', async (system, code, end) => {
  vi.mocked(nativeShell).mockReturnValue({ getPlatform: () => system } as never)
  // Otherwise the tests below would run in a shell and ask the plug-in, which still rejects.
  onTestFinished(() => void vi.mocked(nativeShell).mockReset())
  askPlugin.mockRejectedValue({ code })
  geocoderAnswers(200, { province: '上海市' })
  expect(
    await currentPlace().then(
      () => 'found',
      ({ reason }: { reason: string }) => reason,
    ),
  ).toBe(end)
})

// Another status than 200 counts as no names, and so do a text, an empty object and null. One name
// alone would be enough.
it.each([
  [500, {}],
  [200, 'no JSON'],
  [200, {}],
  [200, null],
])('an answer without names (%i, %j) is a failure', async (status, data) => {
  geocoderAnswers(status, data)
  await expect(currentPlace()).rejects.toMatchObject({ name: 'DeviceFailure', reason: 'failed' })
})
