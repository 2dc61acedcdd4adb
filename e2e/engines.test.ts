/*
 * Runs the same three short tests on an old Chromium and on WebKit, to see that the app starts,
 * takes a reading with a photo and loads a long list there. Both engines are driven through the
 * same `OtherPerson` interface, and an engine that is not installed is skipped.
 */
import { describe, expect, inject, it, onTestFinished } from 'vitest'
import { hasOldChromium, hasWebKit, oldChromium } from '../scripts/engines'
import { logIn } from '../testing/logIn'
import { openChromium } from '../testing/openChromium'
import { openWebKit, type OtherPerson } from '../testing/webkit'

const patience = { timeout: 60_000 }
const readings = '?as=patientWithoutPhone#/pages/glucose/glucose-detail/glucose-detail'

const seenText = (person: OtherPerson) => expect.poll(() => person.evaluate(() => document.body.innerText), patience)

const phones = [
  { phone: 'Android 8', isThere: hasOldChromium(), open: (address: string) => openChromium(address, oldChromium) },
  { phone: 'iOS 26', isThere: hasWebKit(), open: openWebKit },
]

for (const { phone, isThere, open } of phones)
  describe.skipIf(!isThere)(`on ${phone}`, { timeout: 300_000 }, () => {
    async function start(address = ''): Promise<OtherPerson> {
      const person = await open(inject('appUrl') + address)
      // Registered after the page has opened; a later failure overwrites the same picture.
      onTestFinished(async ({ task }) => {
        if (task.result?.state === 'fail') await person.takePicture('look/failed-engine.png')
      })
      return person
    }

    it('a new installation starts, and lets its user log in', async () => {
      const person = await start()
      await person.tap('同意')
      await logIn(person)
      await seenText(person).toContain('上次血糖')
    })

    it('a reading with a photo is entered', async () => {
      const person = await start(readings)
      await person.tap('录入')
      await person.tap('确定') // a bound meter sends its readings itself
      await person.type('血糖值', '6.3')
      await person.tap('测量时间')
      await person.tap('确认')
      await person.pick('添加图片')
      // Runs in the page and counts the photos that no longer show a progress bar.
      const sent = () =>
        document.querySelectorAll('li:has([aria-label="查看图片1"]):not(:has([role="progressbar"]))').length
      await expect.poll(() => person.evaluate(sent), patience).toBe(1) // until then the form cannot be saved
      // The phone's name serves as the remark, so the saved reading can be recognised in the list.
      await person.type('请输入备注信息', phone)
      await person.tap('保存')
      await seenText(person).toContain(phone)
    })

    it('a long list loads to its end', async () => {
      const person = await start(readings)
      // Every poll scrolls to the end again, which lets the next part load, until the closing line
      // appears in the text.
      const readOn = () => {
        const list = document.querySelector('.refresh-list')
        list?.scrollIntoView({ block: 'end' })
        return list?.textContent
      }
      await expect.poll(() => person.evaluate(readOn), patience).toContain('没有更多数据')
    })
  })
