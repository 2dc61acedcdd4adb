import { expect, it } from 'vitest'
import { eventually, openApp } from '../../../../testing/app'
import { envConfig } from '@/common/envConfig'

it("shows the maker's two pictures in their order; one that does not come can be asked for again", async () => {
  const app = await openApp('/pages/bloodpressure/blood-pressure-use/blood-pressure-use')
  const pictures = () => [...document.querySelectorAll('.pressure-meter-use')]
  const shown = () => pictures().map((picture) => picture.getAttribute('src'))
  const { pressureMeterUse1Url: first, pressureMeterUse2Url: second } = envConfig
  await eventually(() => expect(shown()).toEqual([first, second]))
  pictures()[0]?.dispatchEvent(new Event('error'))
  await app.sees('重试')
  expect(shown()).toEqual([second])
  await app.tap('重试')
  expect(shown()).toEqual([first, second])
})
