/*
 * Runs a few key errands in the app as its Android and iOS shells serve it, with the same tests
 * for both systems. `start` opens a shell and a page in it, and returns the page's actions
 * together with `line`, which can cut the connection and restore it.
 */
import { describe, expect, inject, it, onTestFinished } from 'vitest'
import { hasWebKit } from '../scripts/engines'
import { logIn } from '../testing/logIn'
import { openChromium } from '../testing/openChromium'
import { openShell } from '../testing/shell/openShell'
import { openWebKit } from '../testing/webkit'

const patience = { timeout: 10_000 }

describe.each([
  { system: 'android', open: openChromium },
  { system: 'ios', open: hasWebKit() ? openWebKit : openChromium },
] as const)('installed on $system', ({ system, open }) => {
  async function start(address = '') {
    const { url, line } = await openShell(system, inject('appUrl'))
    const person = await open(`${url}/${address}`)
    // Registered before the test goes on, so a failure at any later step still leaves a picture.
    onTestFinished(async ({ task }) => {
      if (task.result?.state === 'fail') await person.takePicture(`look/failed-${system}.png`)
    })
    const text = () => person.evaluate(() => document.body.innerText)
    // The photo counts only once its upload state is gone, so no test saves while it is still on
    // its way.
    const hasPhoto = () =>
      person.evaluate(
        () => !!document.querySelector('li:has([aria-label="查看图片1"]):not(:has(.picture-uploads__state))'),
      )
    return {
      ...person,
      line,
      text,
      sees: (part: string) => expect.poll(text, patience).toContain(part),
      async takePhoto() {
        await person.tap('添加图片')
        await person.tap('拍摄')
        await expect.poll(hasPhoto, patience).toBe(true)
      },
    }
  }

  it('the app lets its user log in', async () => {
    const person = await start()
    if (system === 'android') await person.tap('同意')
    await logIn(person)
    await person.sees('上次血糖')
  })

  it('a reading with a photo that was given up in a lift does not arrive later', async () => {
    const { line, tap, type, takePhoto, sees, text } = await start(
      '?as=patientWithoutPhone#/pages/glucose/glucose-detail/glucose-detail',
    )
    await tap('录入')
    await tap('确定') // a bound meter sends its readings itself
    await type('血糖值', '6.3')
    await tap('测量时间')
    await tap('确认')
    await takePhoto()
    await type('请输入备注信息', '在电梯里')
    // The connection breaks after the photo is uploaded, so only the save itself fails.
    line.lose()
    await tap('保存')
    await sees('网络连接不稳定')
    line.restore()
    await type('请输入备注信息', '出了电梯')
    await tap('保存')
    await sees('出了电梯')
    // The second save has arrived by now. If the failed one had been kept and sent again, its note
    // would stand in the list as well.
    expect(await text()).not.toContain('在电梯里')
  })

  it('an order is paid', async () => {
    const { tap, sees } = await start('?as=patient#/pages/shop/shop-detail/shop-detail?proId=502')
    await tap('立即购买')
    await tap('确认')
    await tap('去结算')
    await tap('支付宝支付')
    await tap('支付成功')
    await sees('订单支付成功')
  })

  it('an article is posted with a photo', async () => {
    const { tap, type, takePhoto, sees } = await start('?as=patient#/pages/community/community-main/community-add')
    await type('请输入文章内容', '无糖月饼的做法')
    await takePhoto()
    await tap('发布文章')
    await sees('发布成功')
  })
})
