/*
 * Walks a patient from the cart through the order and the payment to the success page, and checks
 * that the amount stays the same on the way. The total read from the order is the measure for both
 * later screens.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useBrowser } from '../testing/browser'

const { open } = useBrowser()

const screen = (page: Page, name: string) => page.locator(`[data-route="pages/shop/${name}/${name}"]`)
/**
 * Gives the digits after the sign, "128.50" for "¥128.50", or undefined without an amount.
 */
const yuan = (text: string | null) => /¥([\d.]+)/.exec(text ?? '')?.[1]

it('buys from the cart with a coupon and points, and pays what was shown', async () => {
  const page = await open('pages/shop/shop-cart/shop-cart', { as: 'patient' })
  await screen(page, 'shop-cart').getByRole('button', { name: '结算(4)' }).click()

  const order = screen(page, 'shop-create-order')
  const row = (title: string) => order.locator('.van-cell', { hasText: title })
  await row('优惠券：').getByText('¥10.00').waitFor()
  await order.getByRole('textbox', { name: '使用禾点' }).waitFor()
  // The total may still change while it counts, so it is read only afterwards.
  await order.locator('.order-total--counting').waitFor({ state: 'detached' })
  const shown = yuan(await order.locator('.order-total').textContent())
  await order.getByRole('button', { name: '去结算' }).click()

  const pay = screen(page, 'shop-pay')
  await pay.getByText(`¥${shown}`).waitFor()
  await pay.getByText('支付宝支付').click()
  await page.getByRole('dialog').getByRole('button', { name: '支付成功' }).click()

  const success = screen(page, 'shop-pay-success')
  await success.getByText('订单支付成功').waitFor()
  expect(yuan(await success.getByText('订单金额').textContent())).toBe(shown)
})
