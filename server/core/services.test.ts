/*
 * Sends real requests to freshly created local servers and checks the services that belong to no
 * subject: kept and drawn pictures, static JSON files, the geocoder, the update centre and error
 * reports. `send` makes a request and `json` reads its answer. Each test creates its own servers,
 * so counters, scenarios and recorded requests start anew. Service addresses come from the
 * environment, as they do for the app.
 */
import { describe, expect, it } from 'vitest'
import { appEndpoints } from '@/common/appEndpoints'
import { endpoint } from '@/common/endpoint'
import type { UpdateAnswer } from '@/platform/updateCentre'
import { createLocalServers, type LocalServers } from './localServers'

const env = import.meta.env
const origin = 'http://192.168.1.5:5173'

/**
 * A path such as "/local/control" is completed with `origin`; a full address keeps its own host,
 * so both kinds can be passed.
 */
function send(servers: LocalServers, address: string, options?: RequestInit): Promise<Response> {
  return servers.fetch(new Request(new URL(address, origin), options))
}

/**
 * Without a body the options are undefined and the request is a Get; with one it becomes a POST of
 * JSON. The headers are sent only together with a body.
 */
async function json(servers: LocalServers, address: string, body?: object, headers?: HeadersInit): Promise<unknown> {
  return await (await send(servers, address, body && { method: 'POST', body: JSON.stringify(body), headers })).json()
}

describe('pictures', () => {
  // Must be recognised as a PNG picture: the tests expect it back byte for byte, with the type
  // image/png.
  const png = Uint8Array.from([0x89, 0x50, 0x4e, 0x47, 13, 10, 26, 10, 1, 2, 3])

  it('are kept from an upload and served back', async () => {
    const servers = createLocalServers()
    // The path has to be registered before the upload is sent, since it is made up of no subject's
    // answers here.
    servers.newApi.onUpload(endpoint.uploadNew('/community/uploadArticleImg'))
    const upload = async (content: BlobPart) => {
      const form = new FormData()
      form.append('file', new File([content], 'a.png', { type: 'image/png' }))
      const headers = { Authorization: `Bearer ${servers.issueToken(servers.world.users.sample('patient'))}` }
      const address = `${env.VITE_QUORVEL_API_URL_NEW}/community/uploadArticleImg`
      const response = await send(servers, address, { method: 'POST', body: form, headers })
      return (await response.json()) as { code: number; data: string; tips: string }
    }

    const { code, data: address } = await upload(png)
    // The first file that new servers keep is named 1, and the extension follows its format.
    expect([code, address]).toEqual([0, `${origin}/local/files/uploads/1.png`])
    const picture = await send(servers, address)
    expect(picture.headers.get('Content-Type')).toBe('image/png')
    expect(new Uint8Array(await picture.arrayBuffer())).toEqual(png)

    // This SVG text is sent under the same name and type as the real picture, "a.png" and
    // image/png, so the refusal can come only from its content.
    expect(await upload('<svg onload="alert(1)"/>')).toMatchObject({ code: 500, tips: '不支持的文件格式' })
  })

  it('are kept from Base64 text with or without its head', () => {
    const { files } = createLocalServers()
    const base64 = Buffer.from(png).toString('base64')
    const addresses = [files.keep(base64), files.keep(`data:image/png;base64,${base64}`)]
    // `read` takes the bare file name, which is the last part of the address that `keep` returned.
    expect(addresses.map((address) => files.read(address.split('/').at(-1) ?? '')?.bytes)).toEqual([png, png])
    // The second argument names the formats allowed, so the same picture is refused where only mp3
    // is wanted.
    expect(() => files.keep(base64, ['mp3'])).toThrow('不支持的文件格式')
    // 10 MB are 10 × 1024 × 1024 = 10,485,760 bytes; this is one byte more.
    expect(() => files.keep(new Uint8Array(10_485_761))).toThrow('文件不能超过10MB')
  })

  it('are drawn with their text as text', async () => {
    const picture = await send(
      createLocalServers(),
      `/local/files/drawn/banner-300x200/${encodeURIComponent('<b>&早餐')}.svg`,
    )
    // The characters <, > and & must arrive as the references 60, 62 and 38. Left as they are,
    // they would be read as markup of the SVG.
    expect(await picture.text()).toContain('&#60;b&#62;&#38;早餐</text>')
  })
})

describe('plain services', () => {
  it('serves the remote JSON files, and nothing outside their folder', async () => {
    const servers = createLocalServers()
    expect(await json(servers, `${env.VITE_STATIC_FILES_URL}/app/3.3.0/privacyManage.json?v=0.1`)).toMatchObject({
      code: 200,
      data: { privacyVersion: 1 },
    })
    expect(await json(servers, `${env.VITE_PICTURE_HOST_URL}/app/img/tips.json`)).toMatchObject({
      data: {
        PatientTips: [{ Image: `${origin}/local/files/drawn/690x280/下载糖小帆.svg` }, {}, {}],
        DoctorTips: [{}, {}],
      },
    })
    const { data } = (await json(servers, appEndpoints.QuorvelProviceData)) as { data: object[] }
    expect(data).toContainEqual({ province: '海南省', citys: expect.arrayContaining(['海口市', '三亚市']) as string[] })
    // The slashes are encoded because `new URL` would resolve a plain "../" before the request was
    // made, and the server would never see it.
    expect((await send(servers, '/local/files/%2e%2e%2f%2e%2e%2fpackage.json')).status).toBe(404)
    expect((await send(servers, '/local/files/..%2flocalServers.ts')).status).toBe(404)
  })

  it.each([
    [39.91, 116.4, '北京市', '北京市'],
    [22.6, 114.02, '广东省', '深圳市'],
    [29.65, 91.1, '西藏自治区', '拉萨市'],
  ])('names the city nearest to %d, %d', async (latitude, longitude, province, city) => {
    const address = `${env.VITE_GEOCODER_URL}?latitude=${latitude}&longitude=${longitude}`
    expect(await json(createLocalServers(), address)).toEqual({ province, city })
  })

  it.each([
    ['healthy', 0, undefined, 0],
    ['silentUpdate', 101, true, 0],
    ['offeredUpdate', 101, false, 0],
    ['nativeUpdate', 0, undefined, 102],
  ])('offers an update in the scenario %s', async (scenario, startCode, isSilent, nativeCode) => {
    const servers = createLocalServers()
    // The scenario has to be chosen before the checks, because it decides what they answer.
    await json(servers, '/local/control', { scenario })
    const check = async (path: string) =>
      ((await json(servers, env.VITE_UPDATE_CENTRE_URL + path, {})) as UpdateAnswer).result
    const start = await check('/start')
    expect([start?.code, start?.is_silently, (await check('/native'))?.code]).toEqual([startCode, isSilent, nativeCode])
    // Where the start check offers no address, there is nothing to fetch, and the codes above are
    // the whole test.
    if (!start?.url) return
    const { fileList } = (await json(servers, `${env.VITE_UPDATE_CENTRE_URL}/files`, { fileList: [start.url] })) as {
      fileList: [{ tempFileURL: string }]
    }
    // The update centre first exchanges the file's address for a temporary one; that one must lead
    // to a file on the same servers.
    expect((await send(servers, fileList[0].tempFileURL)).status).toBe(200)
  })

  it('accepts error reports with the right key only', async () => {
    const servers = createLocalServers()
    const report = (Appkey: string) =>
      json(servers, `${env.VITE_ERROR_REPORT_URL}/uerror/submit`, { tag: 'error' }, { Appkey })
    expect([await report(env.VITE_ERROR_REPORT_KEY), await report('0')]).toMatchObject([{ code: 200 }, { code: 403 }])
    // A refused report is recorded too, so both are counted.
    expect(servers.sentTo('/uerror/submit')).toHaveLength(2)
  })
})
