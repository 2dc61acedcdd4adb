/*
 * Drives a patient's path through the app in a browser and checks what the screens show, not what
 * any function returns. The helpers build on each other: `tap` presses visible buttons,
 * `startLoggedIn` ends behind the login screen, and `enterReading` starts from a screen with an
 * entry button and ends once the entry screen is gone. The test enters three readings, edits one,
 * deletes one and logs in a second time. Its steps share one account, so their order matters.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { samplePhoto, useBrowser } from '../testing/browser'

const { open } = useBrowser()

const screen = (page: Page, route: string) => page.locator(`[data-route="${route}"]`)
const entryPage = 'pages/glucose/service-glucose-add/service-glucose-add'
const editPage = 'pages/glucose/glucose-alter/glucose-alter'

/** Taps the button in front of all others of this name. */
const tap = (page: Page, name: string | RegExp) =>
  page
    .getByRole('button', { name, exact: typeof name === 'string' })
    .locator('visible=true')
    .last()
    .click()

/** A fresh phone, from its first start to the home tab of a new user. */
async function startLoggedIn({ isKnown = false } = {}): Promise<Page> {
  // The handlers below must be registered before the first tap: Playwright runs them when a prompt
  // stands in the way of a later action.
  const page = await open()
  // Prompts come when they come.
  const gifts = page.getByRole('dialog', { name: '新人大礼包' })
  await page.addLocatorHandler(gifts, () => gifts.getByRole('button', { name: '关闭' }).click())
  await page.addLocatorHandler(page.getByText('允许沃岚糖小帆通知'), () =>
    page.getByRole('button', { name: '暂不设置' }).click(),
  )
  const offer = page.getByRole('dialog').filter({ hasText: /选择您的专属咨询师|您的信息还不完善/ })
  // By default Playwright waits after a handler until its locator is hidden. Both dialogs match
  // `offer`, so the second would keep that wait from ending.
  await page.addLocatorHandler(offer, () => offer.getByRole('button', { name: '取消' }).click(), {
    noWaitAfter: true, // one may follow the other
  })
  await page.addLocatorHandler(page.getByText('想使用此权限'), () => page.getByRole('button', { name: '允许' }).click())

  await tap(page, '同意')
  await tap(page, /立\s*即\s*登\s*录/)
  // Both branches use the same phone number, so the second login can find the readings of the
  // first.
  if (isKnown) {
    await tap(page, '账号密码登录')
    await page.getByPlaceholder('请输入账号或手机号').fill('13800000001')
    await page.getByPlaceholder('请输入密码').fill('sample123')
  } else {
    await page.getByPlaceholder('请输入手机号').fill('13800000001')
    await tap(page, '获取验证码')
    await page.getByPlaceholder('请输入验证码').fill('246810')
  }
  await page.getByRole('checkbox').locator('visible=true').last().click()
  await tap(page, '登录')
  await screen(page, 'pages/login/login/login').waitFor({ state: 'detached' })
  return page
}

async function enterReading(page: Page, range: 'LOW' | '血糖值' | 'HIGH', value?: string): Promise<void> {
  await tap(page, /录入/)
  const entry = screen(page, entryPage)
  await tap(page, '确定') // a bound meter sends its readings itself
  await entry.getByText(range, { exact: true }).click()
  if (value) await entry.getByRole('textbox', { name: '血糖值' }).fill(value)
  await entry.getByText('测量时间').click()
  await tap(page, '确认')
  // The wait starts before the click and is awaited only after it; otherwise the event could pass
  // unheard.
  const chooser = page.waitForEvent('filechooser')
  await entry.getByRole('button', { name: '添加图片' }).click()
  await (await chooser).setFiles(samplePhoto)
  await entry.getByText('上传中 ...').waitFor({ state: 'detached' })
  await entry.getByRole('button', { name: '保存' }).last().click()
  await entry.waitFor({ state: 'detached' })
}

/**
 * Reads the rows as they are now, without waiting, so callers poll it or first wait for a row.
 */
const readings = (page: Page) => page.locator('.glucose-list .glucose-value').allTextContents()

it('takes a new patient from the first start to readings that are still there after the next login', async () => {
  const page = await startLoggedIn()

  await tap(page, '我的')
  await tap(page, /绑定血糖仪/)
  await tap(page, '扫码')
  await tap(page, '血糖仪 ZQ947000001') // what the simulated camera sees
  await tap(page, '绑定')
  await tap(page, '稍后设置')

  await tap(page, '首页')
  await enterReading(page, '血糖值', '5.8')
  await page.locator('[data-latest-reading]', { hasText: '5.8' }).click()
  await page.locator('.glucose-list').waitFor()
  await enterReading(page, 'LOW')
  await enterReading(page, 'HIGH')
  // The newest reading comes first. Each text is the value joined to its label, such as "5.8" and
  // "达标".
  await expect.poll(() => readings(page)).toEqual(['HIGH高血糖', 'LOW低血糖', '5.8达标'])

  await page.locator('.glucose-list').getByText('5.8').click()
  const edit = screen(page, editPage)
  await edit.getByPlaceholder('编辑您的起居生活').fill('散步半小时')
  await edit.getByRole('button', { name: '保存' }).click()
  await edit.waitFor({ state: 'detached' })
  await page.locator('.glucose-list').getByText('散步半小时').waitFor()

  await page.locator('.glucose-list').getByText('LOW').first().click()
  await edit.getByRole('button', { name: '删除' }).click()
  await tap(page, '确认')
  await edit.waitFor({ state: 'detached' })
  await expect.poll(() => readings(page)).toEqual(['HIGH高血糖', '5.8达标'])

  const otherPhone = await startLoggedIn({ isKnown: true })
  await otherPhone.locator('[data-latest-reading]').click()
  await otherPhone.locator('.glucose-list').getByText('散步半小时').waitFor()
  // No polling is needed, as the note awaited above already stands in the list.
  expect(await readings(otherPhone)).toEqual(['HIGH高血糖', '5.8达标'])
}, 120_000)
