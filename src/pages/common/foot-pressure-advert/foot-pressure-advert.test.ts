import { expect, it } from 'vitest'
import { eventually, openApp } from '../../../../testing/app'
import { envConfig } from '@/common/envConfig'

it("shows the maker's picture and opens it large; one that does not come can be asked for again", async () => {
  const app = await openApp('/pages/common/foot-pressure-advert/foot-pressure-advert')
  const picture = () => document.querySelector(`.foot-pressure-advert[src="${envConfig.footPressureAdvertUrl}"]`)
  await eventually(() => expect(picture()).toBeTruthy())
  picture()?.dispatchEvent(new Event('error'))
  await app.tap('重试')
  await app.tap('查看大图')
  await eventually(() => expect(document.querySelector('.van-image-preview')).toBeTruthy())
})
