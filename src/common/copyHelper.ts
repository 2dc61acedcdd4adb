import { writeClipboard } from '@/platform/clipboard'
import * as toast from './toast'

/** Puts a text on the clipboard and tells the user. */
export async function copyText(text: string): Promise<void> {
  await writeClipboard(text)
  toast.show('复制成功')
}
