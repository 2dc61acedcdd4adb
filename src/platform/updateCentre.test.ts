/*
 * Checks the requests to the update centre and the handling of its answers, with `sendHttp`
 * mocked. Each test first sets the reply with `answer`, then calls a function of the module and
 * looks at the request or the result.
 */
import { expect, it, vi } from 'vitest'
import { sendHttp } from './http'
import { checkNativeUpdate, checkStartUpdate, temporaryFileUrls } from './updateCentre'

vi.mock('./http', () => ({ sendHttp: vi.fn() }))
/**
 * The reset also forgets earlier requests, so that no test passes because of another one's call.
 */
const answer = (data: unknown, statusCode = 200) =>
  vi
    .mocked(sendHttp)
    .mockReset()
    .mockResolvedValue({ statusCode, header: {}, data, errMsg: `request:${statusCode}` })

it('tells the centre what is installed and passes its answer on whole', async () => {
  answer({ result: { code: 102, url: 'https://host/new.apk', extra: 1 } })
  expect(await checkNativeUpdate()).toEqual({ result: { code: 102, url: 'https://host/new.apk', extra: 1 } })
  expect(sendHttp).toHaveBeenCalledWith({
    url: '/local/update/native',
    method: 'POST',
    data: expect.objectContaining({ appVersion: '3.5.14.1', wgtVersion: '3.5.14.1', platform: 'android' }),
  })
})

it('trades file names for addresses', async () => {
  answer({ fileList: [{ tempFileURL: 'https://host/a' }] })
  expect(await temporaryFileUrls(['cloud://a'])).toEqual([{ tempFileURL: 'https://host/a' }])
  expect(vi.mocked(sendHttp).mock.lastCall?.[0]).toMatchObject({
    url: '/local/update/files',
    data: { fileList: ['cloud://a'] },
  })
})

// The first row has a valid object, so only its status can fail it; the second has a good status,
// so only its text can.
it.each([
  ['an error status', {}, 500, 'request:500'],
  ['a login page in place of an answer', '<html>', 200, '网络连接不稳定'],
])('fails on %s', async (_, data, status, message) => {
  answer(data, status)
  await expect(checkStartUpdate()).rejects.toThrow(message)
})
