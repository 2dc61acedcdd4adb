/*
 * Checks the fallback through a text field, once on the plain page and once with a dialog open.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { writeClipboard } from './clipboard'

afterEach(() => vi.unstubAllGlobals())

it.each(['body', 'dialog'])(
  'copies from the %s where the browser offers no clipboard, and says when that fails',
  async (front) => {
    document.body.innerHTML = front === 'dialog' ? '<dialog open></dialog>' : ''
    // Without `clipboard`, the call in `writeClipboard` throws, which leads to the fallback.
    vi.stubGlobal('navigator', {})
    let copied = ''
    const execCommand = vi.fn(() => {
      // Read during the copy, because the field is removed right after it.
      copied = document.querySelector<HTMLTextAreaElement>(`${front} > textarea`)?.value ?? ''
      return true
    })
    Object.assign(document, { execCommand })
    await writeClipboard('订单号')
    expect(copied).toBe('订单号')
    expect(document.querySelector('textarea')).toBeNull()

    execCommand.mockReturnValue(false)
    await expect(writeClipboard('订单号')).rejects.toThrow()
  },
)
