import { showToast } from '@/platform/dialogs'
import { type FileUpload, HttpFailure, type HttpResponse, sendHttp, uploadFile } from '@/platform/http'
import { topScreen } from '@/platform/screens'
import { networkProblem, RequestFailure } from './failure'
import { logAddress, logText } from './logText'
import { submitLog } from './quorvelLog'
import { getAccount } from './storage'
import * as toast from './toast'
import { getToken, isTokenDue, renewToken } from './token'

const headersFailed = '验证失败,请重新尝试'

type MoreHeaders = Readonly<Record<string, string>>

/** What one family of servers does in its own way; the road of a request is the same for all. */
interface ServerFamily<Answer extends object> {
  /** Begins the family's log lines. */
  mark: string
  /** What the caller gets of a successful answer; undefined for a refusal. */
  read(answer: Answer): { result: unknown } | undefined
  /** Whether a fresh token settles the refusal, without a word to the user. */
  wantsFreshToken?(answer: Answer): boolean
  /** The server's number and words for any other refusal. */
  reason(answer: Answer): { code: unknown; text?: string }
  /** Whether those words are shown to the user at once; else they are for the screen to show. */
  tellsReason?: boolean
  /**
   * Ends once the user has put right what was refused, so that the request can be sent again; else rejects with the refusal.
   * `sentAt` is the request's time by `performance.now()`.
   */
  recover?(refusal: RequestFailure, sentAt: number): Promise<void>
  /** Headers besides those of every request. */
  headers?(): Promise<MoreHeaders>
}

export interface ServerRequest {
  method: 'GET' | 'POST'
  url: string
  /** Query parameters of a GET, JSON body of a POST. */
  data?: unknown
  /** Uploaded as a form, in place of the body. */
  file?: Pick<FileUpload, 'filePath' | 'onProgress' | 'signal'>
  /** Failures are not shown to the user, and they are not asked to log in or to bind a phone. */
  quiet?: boolean | undefined
}

interface KeptRequest extends ServerRequest {
  /** JSON text from the start: what the caller changes in the payload later is not sent. */
  data: string
  /** The user who was logged in when the request was made; empty for a guest. */
  account: string
  /** The user who had opened the screen that made the request. Their login may have ended since then. */
  screenUser: string
}

export function createFamily<Answer extends object>(family: ServerFamily<Answer>) {
  /** Sends once the token is fresh. Rejects with a `RequestFailure`. */
  async function send(request: ServerRequest): Promise<unknown> {
    const kept = keep(request)
    const headers = await (isTokenDue() ? renewedHeaders(kept) : ownHeaders())
    checkUser(kept)
    return converse(kept, headers)
  }

  /** Sends with the token as it is and waits for nothing but the answer, as the token refresh must. */
  function sendNow(request: ServerRequest): Promise<unknown> {
    return converse(keep(request), undefined, false)
  }

  /** Fetches a fresh token, and the family's headers for it. */
  async function renewedHeaders({ quiet }: KeptRequest): Promise<MoreHeaders | undefined> {
    await renewToken({ quiet })
    return family.headers?.().catch(() => {
      throw new RequestFailure('unsent', headersFailed, { text: headersFailed })
    })
  }

  async function ownHeaders(): Promise<MoreHeaders | undefined> {
    try {
      return await family.headers?.()
    } catch (failure) {
      if (failure instanceof RequestFailure && !failure.isTold) {
        showToast(JSON.stringify(failure.message))
        failure.isTold = true
      }
      throw failure
    }
  }

  /**
   * Sends the request until it succeeds. A refusal may be mended once by a fresh token and once by `recover`; if the server
   * still refuses after that, the call fails.
   */
  async function converse(request: KeptRequest, headers?: MoreHeaders, mayWait = true): Promise<unknown> {
    let mayRefresh = mayWait
    let mayRecover = mayWait && !request.quiet
    for (;;) {
      const sentAt = performance.now()
      const token = getToken()
      const answer = await exchange(request, { token, headers, mayRefresh })
      const success = answer && family.read(answer)
      if (success) return success.result
      checkOwner(request.account) // what one user was refused is not told to the next

      if (!answer || (mayRefresh && family.wantsFreshToken?.(answer))) {
        mayRefresh = false
        if (token === getToken()) headers = await renewedHeaders(request) // else another request has renewed it
      } else {
        const refusal = refusalOf(answer, request)
        const recovery = mayRecover && family.recover ? family.recover(refusal, sentAt) : Promise.reject(refusal)
        report(request, answer, answer)
        await recovery
        mayRecover = false
      }
      checkUser(request)
    }
  }

  function refusalOf(answer: Answer, { quiet }: KeptRequest): RequestFailure {
    const { code, text = '' } = family.reason(answer)
    const isTold = !!family.tellsReason && !!text && !quiet
    if (isTold) showToast(text)
    return new RequestFailure('refused', `${code} ${text}`, { code: Number(code), text, answer, isTold })
  }

  /** Gives undefined if the server does not accept the token and the caller may try again with a fresh one. */
  async function exchange(
    request: KeptRequest,
    { token, headers, mayRefresh }: { token: string; headers?: MoreHeaders; mayRefresh: boolean },
  ): Promise<Answer | undefined> {
    const { method, url, data, file, quiet } = request
    const header = {
      'content-type': 'application/json;charset=utf-8',
      Token: token,
      Authorization: `Bearer ${token}`,
      ...headers,
    }
    const transfer = file
      ? uploadFile({ ...file, url, name: 'file', header })
      : sendHttp({ method, url, header, data: method === 'GET' ? JSON.parse(data) : data, timeout: 60_000 })
    const completion: Partial<HttpResponse> = await transfer.catch((failure: unknown) => {
      if (failure instanceof HttpFailure) return failure
      throw failure // the file cannot be read
    })

    const answer = completion.statusCode === 200 ? toRecord(completion.data) : undefined
    if (answer) return answer as Answer
    const isTokenRefused = completion.statusCode === 401
    if (isTokenRefused && mayRefresh) return undefined

    if (!quiet) toast.orderShow(networkProblem)
    report(request, completion, completion.data)
    // A page in place of the answer, as a hotel's network sends it, must not pass for a success.
    const reason = completion.statusCode === 200 ? 'request:fail unreadable answer' : completion.errMsg
    const kind = isTokenRefused ? 'refused' : 'unanswered'
    throw new RequestFailure(kind, reason ?? 'request:fail', { code: completion.statusCode, isTold: !quiet })
  }

  function report({ url, data }: KeptRequest, answer: unknown, envelope: unknown): void {
    void submitLog(`${family.mark}${logAddress(url)}  ${logText(JSON.parse(data))}  ${logText(answer, envelope)}`)
  }

  return { send, sendNow }
}

function keep(request: ServerRequest): KeptRequest {
  const screen = topScreen()
  const screenUser = screen && !screen.isTab ? screen.user : '' // a tab stays open for the next user
  return { ...request, data: JSON.stringify(request.data ?? {}), account: getAccount(), screenUser }
}

function checkUser({ account, screenUser }: KeptRequest): void {
  checkAccount(account)
  checkOwner(screenUser)
}

/**
 * Throws if somebody else is logged in than when the request was made: what one user has entered must not be saved for
 * the next. A guest's request may go on after the guest has logged in.
 */
function checkAccount(account: string): void {
  if (account && account !== getAccount()) throw new RequestFailure('unsent', 'The user has changed', { isTold: true })
}

/**
 * The same for a screen whose user may have been logged out since it opened: what they have typed there is sent only in
 * their own name.
 */
export function checkOwner(account: string): void {
  if (getAccount()) checkAccount(account)
}

/**
 * The answer as a record; some servers write it as a JSON text within the JSON. Android's shell takes the quotes off such a text
 * and leaves its backslashes.
 */
function toRecord(body: unknown): object | undefined {
  const value = typeof body === 'string' ? (parse(body) ?? parse(parse(`"${body}"`))) : body
  return typeof value === 'object' && value ? value : undefined
}

function parse(text: unknown): unknown {
  try {
    return JSON.parse(String(text))
  } catch {
    return undefined
  }
}
