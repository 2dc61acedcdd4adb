/*
 * Runs the app's own storage, file and HTTP functions against the local servers, to show that the
 * test helper joins the two. `signIn` puts an account's token into storage, and the tests send it
 * on in their headers. One `servers` object serves the whole file, while its state is renewed for
 * each test.
 */
import { expect, it } from 'vitest'
import { appEndpoints } from '@/common/appEndpoints'
import { endpoint } from '@/common/endpoint'
import * as storage from '@/common/storage'
import { saveTemporaryFile } from '@/platform/files'
import { downloadFile, HttpFailure, sendHttp, uploadFile } from '@/platform/http'
import { useLocalServers } from '../../testing/localServers'

const servers = useLocalServers()
const refreshUrl = import.meta.env.VITE_QUORVEL_API_URL + appEndpoints.RefreshToken

it('answers what the app sends, with the token of the account that is signed in', async () => {
  servers.signIn('patient')
  // Passes only if all four are true, so the token must carry a phone, a device, a doctor and the
  // role of a patient.
  expect([storage.isBindPhone(), storage.isBindDevice(), storage.isBindDoctor(), storage.isPatient()]).not.toContain(
    false,
  )

  const token = storage.getToken()
  const header = { Token: token, Authorization: `Bearer ${token}` }
  expect(await sendHttp({ url: refreshUrl, method: 'POST', header })).toMatchObject({
    statusCode: 200,
    data: { code: 200 },
  })
  // An unknown path is answered with a status; `sendHttp` does not reject for it, as it does when
  // offline.
  expect(await sendHttp({ url: new URL('/local/nowhere', location.href).href })).toMatchObject({ statusCode: 404 })
})

it('takes uploads and gives files back', async () => {
  servers.signIn('patient')
  servers.newApi.onUpload(endpoint.uploadNew('/upload'))
  const picture = new Blob([Uint8Array.from([0xff, 0xd8, 0xff, 0xe0, 1])], { type: 'image/jpeg' })
  const { data } = await uploadFile({
    url: `${import.meta.env.VITE_QUORVEL_API_URL_NEW}/upload`,
    filePath: await saveTemporaryFile(picture),
    name: 'file',
    header: { Authorization: `Bearer ${storage.getToken()}` },
  })
  const { statusCode } = await downloadFile({ url: (data as { data: string }).data })
  // The upload and the download are counted; signing in and saving the temporary file send
  // nothing.
  expect([servers.requests.length, statusCode]).toEqual([2, 200])
})

it('is fresh in every test, fails on order, and lets nothing reach the network', async () => {
  // The tests above signed in and sent requests, so empty values here show that both were reset.
  expect([servers.requests, storage.isLogin()]).toEqual([[], false])
  // The fault must be set before the request that it is to hit.
  servers.faults.next('/Login', { offline: true })
  await expect(sendHttp({ url: refreshUrl, method: 'POST' })).rejects.toThrow(HttpFailure)
  await expect(fetch('https://example.com/')).rejects.toThrow('A test has asked for https://example.com/')
})
