/*
 * Lets two people talk in two pages at once and checks on one side what the other has sent: text,
 * a photo, a voice message and a questionnaire. Each step waits for the last row of the
 * conversation, so the steps depend on their order. At the end the counselor's page moves to the
 * group, where the filled-in questionnaire must appear too.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { samplePhoto, useBrowser } from '../testing/browser'

const { open } = useBrowser()

const chatIds = { patient: 20003, counselor: 20001 }

async function openChat(as: keyof typeof chatIds, peer: keyof typeof chatIds): Promise<Page> {
  const id = chatIds[peer]
  const query = `toUserName=${peer}&toUserId=${id}&SenderId=${id}&SenderType=1`
  const page = await open(`pages/chat/chat-detail/chat-detail?${query}`, { as })
  // The question about a permission can come up at different moments; the handler answers it
  // whenever it stands in the way of an action.
  await page.addLocatorHandler(page.getByText('想使用此权限'), () => page.getByRole('button', { name: '允许' }).click())
  await page.getByText('方案看到了').waitFor()
  return page
}

const say = async (page: Page, text: string) => {
  await page.getByRole('textbox', { name: '消息' }).fill(text)
  await page.keyboard.press('Enter')
}

/** A microphone that hears one tone. */
const hum = () => {
  // `evaluate` runs this function inside the page, so it can use nothing from the test's own
  // scope. It has to run before the recording starts.
  navigator.mediaDevices.getUserMedia = () => {
    const context = new AudioContext()
    const tone = context.createOscillator()
    const room = context.createMediaStreamDestination()
    tone.connect(room)
    tone.start()
    return Promise.resolve(room.stream)
  }
}

/** What stands last in the conversation, as far as one reads and hears it. */
const lastRow = (page: Page) => page.locator('.chat-row').last()

it('lets a patient and a counselor talk', async () => {
  const [patient, counselor] = await Promise.all([openChat('patient', 'counselor'), openChat('counselor', 'patient')])
  await patient.waitForTimeout(1500) // both are connected

  // The tags must arrive as readable characters; if they were taken as markup, this text would not
  // be found.
  await say(patient, '今天空腹5.6 <b>正常吗</b>')
  await lastRow(counselor).getByText('今天空腹5.6 <b>正常吗</b>').waitFor()
  await say(counselor, '正常，请继续保持。')
  await lastRow(patient).getByText('正常，请继续保持。').waitFor()

  // Waiting starts before the click, or the event could pass unnoticed.
  const chooser = patient.waitForEvent('filechooser')
  await patient.getByRole('button', { name: '更多' }).click()
  await patient.getByRole('button', { name: '照片' }).click()
  await (await chooser).setFiles(samplePhoto)
  await lastRow(counselor).getByRole('button', { name: '查看图片' }).click()
  await counselor.getByRole('dialog').locator('img').first().waitFor()
  await counselor.keyboard.press('Escape')

  await patient.evaluate(hum)
  const button = patient.getByRole('button', { name: '按住 说话' })
  await patient.getByRole('button', { name: '发送语音' }).click()
  const box = (await button.boundingBox()) ?? expect.fail('no button')
  await patient.mouse.move(box.x + 50, box.y + 20)
  await patient.mouse.down()
  await patient.getByText('松开 结束').waitFor()
  // Held for a little over 1.3 seconds, the message is expected to show as 2 seconds.
  await patient.waitForTimeout(1300)
  await patient.mouse.up()
  await lastRow(counselor).getByRole('button', { name: '语音 2秒' }).waitFor()

  await counselor.getByRole('button', { name: '更多' }).click()
  await counselor.getByRole('button', { name: '随访问卷' }).click()
  await counselor.getByRole('checkbox', { name: '选择足部自查' }).click()
  await counselor.getByRole('button', { name: '发送', exact: true }).click()
  await lastRow(patient).getByText('[邀您填写]足部自查').click()
  await patient.getByRole('radio', { name: '没有' }).first().click()
  await patient.getByRole('radio', { name: '偶尔' }).click()
  await patient.getByRole('button', { name: '保存' }).click()
  await lastRow(patient).getByText('[邀您填写]足部自查').waitFor()
  expect(await patient.locator('.chat-row__failed').count()).toBe(0)

  // It is announced where the counselors of the patient's group see it, too.
  await counselor.evaluate(() => {
    // Only the hash changes, so the app switches pages without loading anew.
    location.hash = '#/pages/chat/chat-group/chat-group?id=6001&SenderId=6001&SenderType=2'
  })
  await counselor.getByText('[已填写]足部自查').click()
  await counselor.getByText('偶尔').waitFor()
})
