import { expect, it } from 'vitest'
import { eventually, openApp } from '../../testing/app'
import { logOut } from '@/components/pages/account/logOut'
import { pause } from '@/platform/pause'

it.each([
  ['shop', '/pages/shop/shop-main/shop-main', '一次性采血针'],
  ['community', '/pages/community/community-main/community-main', '主食换着吃'],
] as const)('the %s tab is there for who has logged out', async (_, tab, content) => {
  const app = await openApp(tab, { as: 'patient' })
  await app.sees(content)
  logOut()
  await eventually(() => expect(app.text()).not.toContain(content))
  await app.sees(content)
  await pause(50)
  expect(app.text()).not.toContain('加载失败')
})
