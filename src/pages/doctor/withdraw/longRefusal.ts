import { RequestFailure } from '@/common/failure'
import type { ScreenHandle } from '@/platform/screenHandle'

const toBeRead = 1004

/**
 * A refusal that the store marks as one to be read stays until the user closes it; any other failure goes on, and so does each
 * that comes when he has left.
 */
export async function showLongRefusal(screen: ScreenHandle, failure: unknown): Promise<void> {
  if (!(failure instanceof RequestFailure) || failure.code !== toBeRead || !screen.isOpen()) throw failure
  await screen.showModal({ html: withLineBreaks(failure.text), showCancel: false })
}

/** The store parts its lines by line feeds. */
export const withLineBreaks = (text: string): string => text.replaceAll('\n', '<br>')
