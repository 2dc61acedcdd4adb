import { writeClipboard } from '@/platform/clipboard'
import * as toast from './toast'

/** Puts a text on the clipboard and tells the user whether it is there. */
export async function copyText(text: string): Promise<void> {
  try {
    await writeClipboard(text)
    toast.show('复制成功')
  } catch (error) {
    console.warn('A text could not be copied', error)
    toast.show('复制失败')
  }
}
