import { RequestFailure } from '@/common/failure'
import type { ScreenHandle } from '@/platform/screenHandle'

const toBeRead = 1004

/**
 * If the store marks a refusal as one to be read, it is shown until the user closes it. Every other failure is thrown
 * again, and so is a refusal that comes after the user has left the screen.
 */
export async function showLongRefusal(screen: ScreenHandle, failure: unknown): Promise<void> {
  if (!(failure instanceof RequestFailure) || failure.code !== toBeRead || !screen.isOpen()) throw failure
  await screen.showModal({ html: withLineBreaks(failure.text), showCancel: false })
}

/** The store separates lines by line feeds. */
export const withLineBreaks = (text: string): string => text.replaceAll('\n', '<br>')
