import { Cancelled } from '@/platform/cancelled'
import { HttpFailure } from '@/platform/http'
import { DeviceFailure } from '@/platform/media/deviceFailure'
import * as toast from './toast'

interface Details {
  /** The server's number for its reason. */
  code?: number
  /** The server's words for the user; empty when it gave none. */
  text?: string
  /** The whole refused answer. */
  answer?: unknown
  /** Whether the user has read of the failure. */
  isTold?: boolean
}

/**
 * A request that has not brought what was asked for.
 *
 * - `refused`: a server has said no, and has done nothing. `code`, `text` and `answer` are its own.
 * - `unsent`: it has not gone out (the login could not be renewed, another user is there), so nothing was done either.
 * - `unanswered`: no answer, or none that can be read. Nobody knows what the server has done. So before anything is
 *   saved again, the app has to look whether the server has it already.
 *
 * A user who backs out is no failure but `Cancelled`.
 */
export class RequestFailure extends Error {
  override readonly name = 'RequestFailure'
  readonly code?: number
  readonly text: string
  readonly answer?: unknown
  isTold: boolean
  /** Whether the user was asked for what the server misses (a login, a phone number) and did not want to give it. */
  isDeclined = false

  constructor(
    readonly kind: 'refused' | 'unsent' | 'unanswered',
    message: string,
    { code, text = '', answer, isTold = false }: Details = {},
  ) {
    super(message)
    Object.assign(this, { code, answer })
    this.text = text
    this.isTold = isTold
  }
}

/** Whether a request has got no answer: the server may have done what it asks for. */
export const mayBeDone = (failure: unknown): boolean =>
  failure instanceof RequestFailure && failure.kind === 'unanswered'
/** Whether the server has certainly not done it. An error of another kind, such as one of the program, leaves both open. */
export const isNotDone = (failure: unknown): boolean => failure instanceof RequestFailure && !mayBeDone(failure)

export const isRefused = (failure: unknown): boolean => failure instanceof RequestFailure && failure.kind === 'refused'

/** Whether the user has backed out or has not logged in. Then the app does not repeat the action by itself. */
export const isDeclined = (failure: unknown): boolean =>
  failure instanceof Cancelled || (failure instanceof RequestFailure && failure.isDeclined)

/** For requests that a server refuses if there is no such record: gives null then. */
export const orNone = <Answer>(asked: Promise<Answer>): Promise<Answer | null> =>
  asked.catch((failure: unknown) => {
    if (isRefused(failure)) return null
    throw failure
  })

export const networkProblem = '网络连接不稳定，请检查您的网络设置'
const unknownProblem = '操作失败，请重试'

/**
 * Tells the user why an action has failed, unless they have read it already. `useAction` does this for the work behind
 * a button.
 */
export function tellFailure(failure: unknown): void {
  if (!(failure instanceof Error) || failure instanceof Cancelled) return
  if (failure instanceof RequestFailure) {
    if (failure.isTold) return
    failure.isTold = true
  }
  toast.show(wordsFor(failure))
}

function wordsFor(failure: Error): string {
  if (failure instanceof DeviceFailure) return failure.message
  if (failure instanceof HttpFailure) return networkProblem
  if (!(failure instanceof RequestFailure)) return unknownProblem
  return failure.text || (failure.kind === 'refused' ? unknownProblem : networkProblem)
}

/**
 * Whether the failure is one that a correct program has to live with, such as a lost connection. Anything else that is
 * thrown is a mistake in the code.
 */
export const isExpected = (failure: unknown): boolean =>
  !(failure instanceof Error)
  || [RequestFailure, HttpFailure, DeviceFailure, Cancelled].some((kind) => failure instanceof kind)
