import type { Endpoint, RequestMethod } from '@/common/endpoint'
import type { AnyId } from '@/common/ids'
import type { Call } from './calls'
import type { FileStore } from './fileStore'
import { refusalCode, refuse } from './refuse'
import type { Counselor, Patient, User } from '../world/users'

/** How a family wraps its answers, and with which codes it turns away a token. */
export interface Envelope {
  success(data: unknown): object
  refusal(code: number, text: string): object
  tokenExpired: number
  loginNeeded: number
}

/** To the app's request layer 200 and 0 both mean success; its picture uploads test for the one that their family sends. */
export function mainEnvelope(successCode: 200 | 0): Envelope {
  return {
    success: (data) => ({ code: successCode, data, msg: '', tips: '' }),
    refusal: (code, text) => ({ code, data: null, msg: text, tips: text }),
    tokenExpired: refusalCode.tokenExpired,
    loginNeeded: refusalCode.refused,
  }
}

export const shopEnvelope: Envelope = {
  success: (data) => ({ Status: 0, Msg: '', Result: data }),
  refusal: (code, text) => ({ Status: code, Msg: text, Result: null }),
  tokenExpired: refusalCode.shopLoginExpired,
  loginNeeded: refusalCode.shopLoginExpired,
}

export interface FamilyOptions {
  name: string
  /** The address to which its endpoint paths are appended. */
  base: string
  envelope: Envelope
  /** A further test of every call, which refuses by throwing. */
  check?: (call: Call) => void
}

/** A query string turns every value into text; an id remains what it is. */
export type QueryTexts<Payload> = {
  [Key in keyof Payload]: string & (Payload[Key] extends AnyId | undefined ? Payload[Key] : unknown)
}

/** The third argument has the parameters in the address of a POST in `query`, and the headers. */
export type Handler<Payload, Answer, Caller, Query = unknown> = (
  payload: Payload,
  user: Caller,
  call: Call & { query: QueryTexts<Query> },
) => Answer | Promise<Answer>

type Admission = 'users' | 'patients' | 'counselors' | 'anyone' | 'expired'

export interface Route {
  family: FamilyOptions
  method: 'GET' | 'POST'
  admits: Admission
  isUpload: boolean
  handler: Handler<unknown, unknown, User | undefined>
}

/** Every endpoint of every family, by its exact address. */
export class Routes {
  private readonly byAddress = new Map<string, Route>()
  /** Two areas may not answer the same endpoint; a test may replace an answer afterwards. */
  isComplete = false

  add(address: string, route: Route) {
    if (!this.isComplete && this.byAddress.has(address)) throw new Error(`${address} is answered twice`)
    this.byAddress.set(address, route)
  }

  get(address: string): Route | undefined {
    return this.byAddress.get(address)
  }
}

/** No endpoint takes every method, so this stands for none. */
type None = RequestMethod

/** One family's endpoints for one kind of caller; the first three types are the app's methods that reach them. */
class Endpoints<
  Get extends RequestMethod,
  Post extends RequestMethod,
  Upload extends RequestMethod,
  Caller extends User | undefined,
> {
  constructor(
    protected readonly family: FamilyOptions,
    private readonly admits: Admission,
    protected readonly routes: Routes,
    protected readonly files: FileStore,
  ) {}

  /** Answers a POST; `payload` is its JSON body. */
  on<Payload, Answer, Query>(
    endpoint: Endpoint<Post, Payload, Answer, Query>,
    handler: Handler<NoInfer<Payload>, NoInfer<Answer>, Caller, NoInfer<Query>>,
  ) {
    this.add(endpoint.path, 'POST', handler)
  }

  /** Answers a GET; `payload` holds its query texts. */
  onGet<Payload, Answer>(
    endpoint: Endpoint<Get, Payload, Answer>,
    handler: Handler<QueryTexts<NoInfer<Payload>>, NoInfer<Answer>, Caller>,
  ) {
    this.add(endpoint.path, 'GET', handler)
  }

  /** Keeps the picture of a multipart upload and answers its address. */
  onUpload(endpoint: Endpoint<Upload, FormData, string>) {
    this.add(
      endpoint.path,
      'POST',
      async (form: FormData) => {
        const file = [...form.values()].find((value) => typeof value !== 'string')
        if (!file) refuse(refusalCode.refused, '没有收到图片')
        return this.files.keep(new Uint8Array(await file.arrayBuffer()))
      },
      true,
    )
  }

  private add<Payload, Answer, Query>(
    path: string,
    method: Route['method'],
    handler: Handler<Payload, Answer, Caller, Query>,
    isUpload = false,
  ) {
    const { family, admits } = this
    this.routes.add(family.base + path, { family, method, admits, isUpload, handler: handler as Route['handler'] })
  }
}

/** One server family: `main.on(loginEndpoints.SmsLogin, ({ mobile, code }) => …)`. Its callers are logged in. */
export class Family<
  Get extends RequestMethod,
  Post extends RequestMethod = None,
  Upload extends RequestMethod = None,
> extends Endpoints<Get, Post, Upload, User> {
  readonly patients: Endpoints<Get, Post, Upload, Patient>
  readonly counselors: Endpoints<Get, Post, Upload, Counselor>
  /** Endpoints that a logged-out phone may call too; their `user` is undefined then. */
  readonly anyone: Endpoints<Get, Post, Upload, User | undefined>
  /** For the token refresh alone: an expired token is good enough. */
  readonly evenExpired: Endpoints<None, 'postToken', None, User | undefined>

  constructor(family: FamilyOptions, routes: Routes, files: FileStore) {
    super(family, 'users', routes, files)
    this.patients = new Endpoints(family, 'patients', routes, files)
    this.counselors = new Endpoints(family, 'counselors', routes, files)
    this.anyone = new Endpoints(family, 'anyone', routes, files)
    this.evenExpired = new Endpoints(family, 'expired', routes, files)
  }
}
