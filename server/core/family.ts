import type { Endpoint, RequestMethod } from '@/common/endpoint'
import type { AnyId } from '@/common/ids'
import type { Call } from './calls'
import type { FileStore } from './fileStore'
import { refusalCode, refuse } from './refuse'
import { nameOf, report } from './subjects'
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
type Handler<Payload, Answer, Caller, Query = unknown> = (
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

/** What a subject adds to the record that another one answers. */
interface Extension {
  admits: Admission
  fieldsFor(user: User | undefined, answer: unknown): object
}

/** Every endpoint of every family, by its exact address. */
export class Routes {
  private readonly byAddress = new Map<string, Route & { file?: string }>()
  private readonly extensions = new Map<string, Extension[]>()
  /** The file that registers its answers; none for a test, which may replace an answer. */
  file?: string

  /** Of two files with an answer for one address neither is the right one, whichever came first: both have to hear of it. */
  add(address: string, route: Route) {
    const { file } = this
    const other = file && this.byAddress.get(address)?.file
    if (other) {
      const conflict = new Error(`${address} is answered by ${nameOf(other)} and by ${nameOf(file)}`)
      report(file, conflict, 'answers for another one')
      route = {
        ...route,
        handler() {
          throw conflict
        },
      }
    }
    this.byAddress.set(address, { ...route, file })
  }

  extend(address: string, extension: Extension) {
    this.extensions.set(address, [...(this.extensions.get(address) ?? []), extension])
  }

  get(address: string): Route | undefined {
    const route = this.byAddress.get(address)
    const extensions = this.extensions.get(address)
    if (!route || !extensions) return route
    return {
      ...route,
      async handler(payload, user, call) {
        const answer = await route.handler(payload, user, call)
        const fields = extensions
          .filter(({ admits }) => isFor(admits, user))
          .map(({ fieldsFor }) => fieldsFor(user, answer))
        return answer && Object.assign({}, answer, ...fields)
      },
    }
  }
}

const isFor = (admits: Admission, user?: User): boolean =>
  admits === 'patients'
    ? user?.role === '3'
    : admits === 'counselors'
      ? user?.role === '1'
      : !!user || admits === 'anyone'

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

  /**
   * Adds fields to the record that another subject answers to the same path:
   * `extend(accountEndpoints.getConsultantAccountInfo, (counselor) => ({ name: profileOf(counselor).nickname }))`.
   */
  extend<Answer extends object | null>(
    { path }: Endpoint<Get, never, Answer, never> | Endpoint<Post, never, Answer, never>,
    fieldsFor: (user: Caller, answer: Answer) => Partial<Answer>,
  ) {
    this.routes.extend(this.family.base + path, { admits: this.admits, fieldsFor: fieldsFor as Extension['fieldsFor'] })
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
