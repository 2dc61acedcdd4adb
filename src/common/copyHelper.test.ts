import { expect, it, vi } from 'vitest'
import { notices } from '@/platform/dialogs'
import { copyText } from './copyHelper'

it.each([
  ['复制成功', () => Promise.resolve()],
  ['复制失败', () => Promise.reject(new Error('denied'))],
])('says "%s"', async (told, writeText) => {
  vi.stubGlobal('navigator', { clipboard: { writeText } })
  Object.assign(document, { execCommand: () => false })
  await copyText('订单号')
  expect(notices.toast).toBe(told)
  vi.unstubAllGlobals()
})
