/*
 * Tests the page with the counselor's invitation code, the picture made from it, and the order of
 * a desk card. Faults on the test server and a rejected drawing stand for what can go wrong, and
 * the tests check that the page then shows neither a dead code nor an unnamed invitation nor a
 * wrong switch. The title of the picture is also tested on its own.
 */
import { expect, it, vi } from 'vitest'
import { eventually, openApp, servers } from '../../../../testing/app'
import { addressesOf } from '../../../../server/shopAddress/data'
import { consultantInfoEndpoints } from '@/api/counselorProfile'
import { deskCardEndpoints } from '@/api/deskCard'
import { counselorWorkEndpoints } from '@/api/workload'
import { drawPicture } from '@/platform/media/canvas'
import { invitationTitle } from './drawInvitation'

// Keeps the real functions but lets a single test make `drawPicture` fail.
vi.mock('@/platform/media/canvas', { spy: true })

const { GetQrCodeProgram, setConsultantMessageSmsSubScancodeStatus } = counselorWorkEndpoints
/**
 * Matches only once the picture has a `src`, so a code still being loaded counts as none.
 */
const code = () => document.querySelector<HTMLImageElement>('.invitation-code__picture[src]')

it('makes a new code in place of one that has ended', async () => {
  const app = await openApp('/pages/doctor/qrcode/qrcode', { as: 'counselor' })
  // Rejecting makes `eventually` try again until the code is there.
  const first = await eventually(() => code()?.src ?? Promise.reject(new Error('no code')))
  // Plays a picture that fails to load, which is how the page learns that the code has ended.
  code()?.dispatchEvent(new Event('error'))
  await app.sees('二维码已失效')
  expect(app.text()).not.toContain('分享到微信')
  await app.tap('刷新二维码')
  // Any address that is not empty will do here; the next line makes sure it is a new one.
  await eventually(() => expect(code()?.src).toMatch(/^(?!$)/))
  expect(code()?.src).not.toBe(first)
  // The opening asks for the present code with '0', the refresh for a new one with '1'.
  expect(servers.sentTo(GetQrCodeProgram)).toEqual([{ isFreshen: '0' }, { isFreshen: '1' }])
})

it('turns the notice back when the server refuses it', async () => {
  const app = await openApp('/pages/doctor/qrcode/qrcode', { as: 'counselor' })
  const notice = () => document.querySelector('[role=switch]')?.getAttribute('aria-checked')
  await eventually(() => expect(notice()).toBe('true'))
  servers.faults.next(setConsultantMessageSmsSubScancodeStatus, { code: 500, tips: '暂时不能设置' })
  await app.tap('有新患者加入，接收短信通知')
  await app.sees('暂时不能设置')
  // The switch is back where it was, so the next tap turns the notice off and not on.
  expect(notice()).toBe('true')
  await app.tap('有新患者加入，接收短信通知')
  await app.sees('设置成功')
  expect(notice()).toBe('false')
})

it('names the counselor who wants to be named, though their profile came late', async () => {
  // Two failures, so that the name is still unknown at the first save. That save must show no
  // picture rather than one without the name; the second gets the profile.
  servers.faults.next(consultantInfoEndpoints.getConsultantInfo, { status: 500, times: 2 })
  const app = await openApp('/pages/doctor/qrcode/qrcode', { as: 'counselor' })
  await app.tap('在分享显示自己的姓名')
  await app.tap('保存图片')
  await eventually(() => expect(app.toasts.at(-1)).toBe('网络连接不稳定，请检查您的网络设置'))
  expect(document.querySelector('.invitation')).toBeNull()
  await app.tap('保存图片')
  await eventually(() =>
    expect(document.querySelector('.invitation')?.getAttribute('aria-label')).toBe('您的专属咨询师：林佳慧 邀您加入'),
  )
})

it('offers no picture without its code', async () => {
  vi.mocked(drawPicture).mockRejectedValue(new Error('no picture'))
  const app = await openApp('/pages/doctor/qrcode/qrcode', { as: 'counselor' })
  await app.tap('保存图片')
  await app.sees('加载失败')
  // The dialog stays open with its failure, but its main button must not work without a picture.
  expect(document.querySelector<HTMLButtonElement>('.invitation .van-button--primary')?.disabled).toBe(true)
})

// Only `undefined` means that the counselor is not named; an empty name still gives the longer
// title.
it.each([
  [undefined, '您的专属咨询师邀您加入'],
  ['林佳慧', '您的专属咨询师：林佳慧 邀您加入'],
  ['', '您的专属咨询师： 邀您加入'],
])('invites in the name %s', (name, title) => expect(invitationTitle(name)).toBe(title))

it('orders a desk card to an address of the book, with the whole number, and tells of one under way', async () => {
  const app = await openApp('/pages/doctor/qrcode/apply-card', { as: 'counselor' })
  await app.tap('申请')
  await app.sees('请选择收货地址')
  await app.tap('点击选择收货地址')
  const [address] = addressesOf(servers.world.users.sample('counselor'))
  if (!address) throw new Error('no address')
  const row = await eventually(() => {
    const found = document.querySelector<HTMLElement>('.address-row__about')
    return found ?? Promise.reject(new Error('no row'))
  })
  row.click()
  await app.tap('申请')
  await app.sees('您申请的桌牌正在的制作中，请耐心等待')
  // The page does not show the full phone number, yet the order sent to the server has to carry it
  // whole.
  expect(app.text()).not.toContain(address.Mobile)
  expect(servers.sentTo(deskCardEndpoints.create)).toEqual([expect.objectContaining({ mobile: address.Mobile })])
  await app.tap('关闭')
})
