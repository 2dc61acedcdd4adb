/*
 * Checks how the app's stack of screens follows the browser: the address in the hash, reloads,
 * back and forward, and the title bar's own back button. Most tests open a screen in a role, cover
 * or leave it, and then compare the address or the requests seen on the network. The later ones
 * turn to gestures, to the width of charts, and to a browser that refuses storage or is handed
 * foreign markup. Each test opens its own page, so they depend on no order among themselves.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useBrowser } from '../testing/browser'

const { open } = useBrowser()

/**
 * Setting the hash keeps the document alive, unlike a full load. The route goes unchanged into the
 * selector, so callers pass it without a query.
 */
const openByAddress = async (page: Page, route: string) => {
  await page.evaluate((hash) => {
    location.hash = hash
  }, `#/${route}`)
  await page.locator(`[data-route="${route}"]`).waitFor()
}
const standsAt = (page: Page, hash: string) => page.waitForFunction((expected) => location.hash === expected, hash)

it('opens any screen by address, reloads it and walks back through the stack', async () => {
  const page = await open('pages/shop/shop-detail/shop-detail?proId=12', { as: 'guest' })
  // Covered screens stay in the document, so hidden ones are left out and the last of the rest is
  // taken.
  const title = () => page.locator('.screen:not(.screen--hidden) .title-bar__title').last().textContent()

  await expect.poll(title).toBe('商品详情')
  await openByAddress(page, 'pages/shop/shop-search/shop-search')
  await page.reload()
  await expect.poll(title).toBe('搜索商品')

  await page.goBack()
  await standsAt(page, '#/pages/shop/shop-detail/shop-detail?proId=12')
  await page.goForward()
  await standsAt(page, '#/pages/shop/shop-search/shop-search')
  await expect.poll(title).toBe('搜索商品')

  // The title bar's button walks the same stack as the browser: first to the detail screen with
  // its query, then to the home tab beneath it.
  for (const expected of ['#/pages/shop/shop-detail/shop-detail?proId=12', '#/pages/index/index/index']) {
    await page.locator('.screen:not(.screen--hidden) .title-bar__back').last().click()
    await standsAt(page, expected)
  }

  await page.getByRole('button', { name: '我的', exact: true }).click()
  await standsAt(page, '#/pages/my/my/my')
  await page.reload()
  await page.locator('[aria-current=page]').getByText('我的').waitFor()
  await openByAddress(page, 'pages/notify/notify-index')
  await standsAt(page, '#/pages/notify/notify-index')
})

it('leaves the user where they have gone while a covered screen was saved, also after a reload and on the way back', async () => {
  const page = await open('pages/my/setting/feedback/feedback', { as: 'patient' })
  let answer = () => {}
  // The promise runs its callback at once, so `answer` is already the real resolver when the route
  // below waits for `saved`.
  const saved = new Promise<void>((resolve) => (answer = resolve))
  await page.route('**/FeedbackInfo/**', (route) => saved.then(() => route.continue()))
  await page.getByPlaceholder('请输入您的投诉或反馈').fill('血糖仪很好用')
  await page.getByRole('button', { name: '提交' }).click()
  // The save is still held back here, so the feedback screen is covered when its answer arrives.
  await openByAddress(page, 'pages/shop/shop-search/shop-search')
  await page.getByRole('searchbox').fill('试纸')
  answer()
  await page.getByText('提交成功').waitFor()
  // The covered screen has to leave the stack without taking the search screen, or the text typed
  // there, with it.
  await page.locator('[data-route$=feedback]').waitFor({ state: 'detached' })
  expect(await page.getByRole('searchbox').inputValue()).toBe('试纸')
  await page.reload()
  await page.getByRole('searchbox').waitFor()
  // Going back after the reload must skip the removed feedback screen and reach the home tab.
  await page.goBack()
  await standsAt(page, '#/pages/index/index/index')
})

it('leaves no health data in the list of visited pages, and reloads them all the same', async () => {
  const patient = 'pages/chat/chat-detail/chat-detail'
  const page = await open(`${patient}?toUserId=20001&toUserName=${encodeURIComponent('林佳慧')}`, { as: 'patient' })
  // The query with the name and id is gone from the address, yet the title below must still show
  // the name after a reload.
  await standsAt(page, `#/${patient}`)
  await page.reload()
  await page.locator('.title-bar__title', { hasText: '林佳慧' }).waitFor()
})

it('asks again for what one comes back to, and for another tab once one turns to it', async () => {
  const page = await open('pages/glucose/glucose-detail/glucose-detail', { as: 'patient' })
  const asked = { list: 0, report: 0 }
  page.on('request', (request) => {
    if (request.url().includes('/BloodsugarList/')) asked.list++
    if (request.url().includes('/BloodsugarReport/')) asked.report++
  })
  const [report, list] = ['血糖报告', '血糖列表'].map((name) => page.getByRole('tab', { name }))
  await report?.click()
  await page.locator('.glucose-table tbody').waitFor()
  await list?.click()
  await page.waitForLoadState('networkidle')

  // A copy, because the listener goes on counting in `asked` itself.
  const before = { ...asked }
  await openByAddress(page, 'pages/my/setting/about-us/about-us')
  await page.goBack()
  await expect.poll(() => asked.list).toBeGreaterThan(before.list)
  // Gives a wrongly sent report request time to show up before the counts are compared.
  await page.waitForLoadState('networkidle')
  expect(asked.report).toBe(before.report)
  await report?.click()
  await expect.poll(() => asked.report).toBeGreaterThan(before.report)
})

it('keeps the head of a report in sight, and loads no week that nobody scrolls to', async () => {
  const page = await open('pages/glucose/glucose-detail/glucose-detail', { as: 'patient' })
  // A set of page indexes, so asking for the same week twice counts once.
  const weeks = new Set<number>()
  page.on('request', (request) => {
    if (request.url().includes('/BloodsugarReport/'))
      weeks.add((request.postDataJSON() as { pageIndex: number }).pageIndex)
  })
  await page.getByRole('tab', { name: '血糖报告' }).click()
  await page.getByRole('button', { name: '查看更多' }).click()
  const days = page.locator('.glucose-table tbody tr')
  await expect.poll(() => days.count()).toBeGreaterThan(14)
  await page.waitForLoadState('networkidle')
  expect(weeks.size).toBeLessThan(8)
  // With the 15th day scrolled to the top, the table's head must still sit at the table's upper
  // edge.
  await days.nth(14).evaluate((day) => day.scrollIntoView({ block: 'start' }))
  const top = async (selector: string) => (await page.locator(selector).boundingBox())?.y
  expect(await top('.glucose-table thead')).toBe(await top('.glucose-table'))
})

it('closes one screen for a finger that taps twice, and keeps a dialog that must be answered', async () => {
  const page = await open('gallery', { as: 'guest' })
  await page.getByRole('button', { name: '只有确定' }).waitFor()
  await openByAddress(page, 'pages/shop/shop-search/shop-search')
  await page.locator('.deaf-spot').waitFor({ state: 'detached' })
  // The taps go to a fixed point, not to an element, so the second lands on whatever is there 150
  // ms later. If it closed a screen too, the address would be the home tab instead of the gallery.
  for (let tap = 0; tap < 2; tap++) {
    await page.touchscreen.tap(20, 20)
    await page.waitForTimeout(150)
  }
  await standsAt(page, '#/gallery')

  await page.getByRole('button', { name: '只有确定' }).click()
  await page.getByRole('dialog').waitFor()
  // Neither Escape nor going back may close the dialog or move the address; only its button does.
  // After that, going back works again.
  for (let press = 0; press < 4; press++) await page.keyboard.press('Escape')
  await page.goBack()
  await standsAt(page, '#/gallery')
  await page.getByRole('dialog').getByRole('button', { name: '确定', exact: true }).click()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await page.goBack()
  await standsAt(page, '#/pages/index/index/index')
})

it('follows a mouse as it follows a finger, and takes no swipe for a tap', async () => {
  const page = await open('pages/notify/notify-chat?type=1', { as: 'counselor', hasTouch: false })
  const row = page.locator('.chat-contact').first()
  const { x = 0, y = 0, width = 0 } = (await row.boundingBox()) ?? {}
  await page.waitForLoadState('networkidle')
  await page.mouse.move(x + width - 50, y + 40)
  await page.mouse.down()
  // Drags leftwards in ten steps, so the page sees a movement and not one jump. On a row 390 wide
  // starting at 0, that is from 340 to 50.
  await page.mouse.move(x + 50, y + 40, { steps: 10 })
  await page.mouse.up()
  await expect.poll(async () => (await row.getByText('删 除').boundingBox())?.x).toBeLessThan(x + width - 50)
  // Releasing the mouse after the swipe must not open the chat, while the plain click below does.
  await standsAt(page, '#/pages/notify/notify-chat?type=1')
  await page.locator('.chat-contact').nth(1).click()
  await standsAt(page, '#/pages/chat/chat-detail/chat-detail')
})

it('makes cards with charts narrow again when a phone is turned back', async () => {
  const page = await open('pages/vexapump/vexapump-data/vexapump-data', { as: 'patient' })
  const drawing = page.locator('.pump-day .category-plot')
  await drawing.waitFor()
  const width = async () => (await drawing.boundingBox())?.width
  const upright = await width()
  await page.setViewportSize({ width: 844, height: 390 })
  await expect.poll(width).toBeGreaterThan(upright!)
  await page.setViewportSize({ width: 390, height: 844 })
  // The width must return exactly; a chart that kept its wide drawing would hold the card open.
  await expect.poll(width).toBe(upright)
})

it('says why it cannot open in a browser that keeps nothing', async () => {
  const page = await open()
  // An init script takes effect from the next load on, hence the reload. The getter throws as soon
  // as `localStorage` is touched, before any read or write.
  await page.addInitScript(() => {
    const refuse = () => {
      throw new DOMException('Access is denied', 'SecurityError')
    }
    Object.defineProperty(window, 'localStorage', { get: refuse })
  })
  await page.reload()
  await page.getByText('浏览器不允许网站保存数据').waitFor()
})

it('runs nothing of markup that has slipped into a page, but the WebAssembly of its own', async () => {
  const page = await open('', { as: 'guest' })
  const ran = await page.evaluate(async () => {
    const slipped = document.createElement('div')
    document.body.append(slipped)
    slipped.innerHTML = '<img src="x:" onerror="ran = 1"><iframe srcdoc="<script>parent.ran = 2</script>"></iframe>'
    // Browsers do not run script elements that arrive through `innerHTML`, so this one is built
    // and appended separately. The numbers 1 to 3 tell which way got through.
    slipped.append(Object.assign(document.createElement('script'), { text: 'ran = 3' }))
    await new Promise((resolve) => setTimeout(resolve, 300))
    // A refusal to compile would reject the whole evaluation and fail the test.
    await WebAssembly.compile(Uint8Array.of(0, 97, 115, 109, 1, 0, 0, 0))
    return (globalThis as { ran?: number }).ran
  })
  expect(ran).toBeUndefined()
})
