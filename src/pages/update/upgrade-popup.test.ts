import { beforeEach, expect, it, vi } from 'vitest'
import { packageInfoKey } from '@/common/update'
import { readValue, writeValue } from '@/platform/keyValue'
import { Cancelled } from '@/platform/cancelled'
import { installPackage, openExternally, restartApp } from '@/platform/runtime'
import { pageUrl } from '@/platform/navigation'
import { pause } from '@/platform/pause'
import { eventually, openApp, servers } from '../../../testing/app'

vi.mock('@/platform/runtime', async (original) => ({
  ...(await original<object>()),
  installPackage: vi.fn(),
  openExternally: vi.fn(),
  restartApp: vi.fn(),
}))

const route = 'pages/update/upgrade-popup'
const packagePath = '/packages/tangxiaofan-3.6.0.wgt'

function offer(url: string, key = packageInfoKey) {
  writeValue(key, { code: 102, url, version: '3.6.0', contents: '1. 修复<b>问题</b>\n2. 更快' })
  return openApp(pageUrl(`/${route}`, { local_storage_key: key }))
}

beforeEach(() => vi.resetAllMocks())

it('shows what is new, installs it and restarts', async () => {
  const app = await offer(`/local/update${packagePath}`)
  await app.sees('发现新版本3.6.0')
  await app.sees('1. 修复<b>问题</b>')
  expect(readValue(packageInfoKey)).toBeUndefined()
  servers.faults.next(packagePath, { delayMs: 20 })
  await app.tap('立即升级')
  await app.sees('正在下载')
  await eventually(() => expect(restartApp).toHaveBeenCalled())
  expect(installPackage).toHaveBeenCalledWith(expect.stringContaining('tangxiaofan-3.6.0.wgt'), { force: true })
})

it('can be tried again after a failure, which it tells, and after the user has backed out, which it does not', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await offer(`/local/update${packagePath}`)
  servers.faults.next(packagePath, { status: 500 })
  await app.tap('立即升级')
  await eventually(() => expect(app.toasts).toEqual(['升级失败，请稍后重试']))
  vi.mocked(installPackage).mockRejectedValueOnce(new Cancelled())
  await app.tap('立即升级')
  await eventually(() => expect(installPackage).toHaveBeenCalledOnce())
  await app.tap('立即升级')
  await eventually(() => expect(restartApp).toHaveBeenCalledOnce())
  expect(app.toasts).toHaveLength(1)
})

it('installs nothing once the user has left', async () => {
  const app = await offer(`/local/update${packagePath}`)
  servers.faults.next(packagePath, { delayMs: 30 })
  await app.tap('立即升级')
  await app.tap('暂不升级')
  expect(app.screen()).not.toBe(route)
  await pause(60)
  expect(installPackage).not.toHaveBeenCalled()
})

it.each(['https://store.example/app', 'itms-apps://store.example/app/id1', 'market://details?id=app'])(
  'goes to the store where there is no package: %s',
  async (url) => {
    const app = await offer(url)
    await app.tap('立即升级')
    expect(openExternally).toHaveBeenCalledWith(url)
    expect(app.screen()).not.toBe(route)
  },
)

it.each(['file:///data/evil.apk', 'javascript:alert(1)', ''])('refuses the address "%s"', async (url) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await offer(url)
  await app.tap('立即升级')
  await eventually(() => expect(app.toasts).toEqual(['升级失败，请稍后重试']))
  expect(installPackage).not.toHaveBeenCalled()
  expect(openExternally).not.toHaveBeenCalled()
})

it('closes without an offer under its own key', async () => {
  const app = await offer('https://store.example/app', 'Token')
  await eventually(() => expect(app.screen()).not.toBe(route))
})
