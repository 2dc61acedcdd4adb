/*
 * Checks that copying puts the bare address on the clipboard, and that a tap on the third of four
 * pictures opens the preview at that one.
 */
import { expect, it, vi } from 'vitest'
import { openApp } from '../../../../testing/app'

it('copies the address alone, and previews the picture that was tapped', async () => {
  const writeText = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  const app = await openApp('/pages/doctor/web-client-introduce/web-client-introduce', { as: 'counselor' })
  await app.tap('复制')
  expect(writeText).toHaveBeenCalledWith('https://pc.example.com')
  await app.tap('图片3')
  await app.sees('3 / 4')
})
