import { expect, it } from 'vitest'
import { notices } from '@/platform/dialogs'
import { networkProblem, RequestFailure } from './failure'
import { makeSure } from './makeSure'
import * as toast from './toast'

/** A request that fails and tells the user so, as the request layer does. */
const failing = (kind: RequestFailure['kind']) => async (): Promise<string> => {
  toast.orderShow(networkProblem)
  throw new RequestFailure(kind, 'no answer')
}

it('gives what a lost answer has made, and speaks of the network no more', async () => {
  expect(await makeSure(failing('unanswered'), async () => 'order 7')).toBe('order 7')
  expect(notices.toast).toBeUndefined()
})

it.each<[RequestFailure['kind'], () => Promise<unknown>]>([
  ['refused', async () => true],
  ['unanswered', async () => false],
  ['unanswered', failing('unanswered')],
])('fails after a request that was %s, unless it is known to be done', async (kind, find) => {
  await expect(makeSure(failing(kind), find)).rejects.toMatchObject({ kind })
})
