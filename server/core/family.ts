import type { Endpoint, RequestMethod } from '@/common/endpoint'
import type { AnyId } from '@/common/ids'
import type { Call } from './calls'
import type { FileStore } from './fileStore'
import { refusalCode, refuse } from './refuse'
import { nameOf, report } from './subjects'
import type { Counselor, Patient, User } from '../world/users'

/** How a family of servers wraps its answers, and with which codes it refuses a token. */
export interface Envelope {
  success(data: unknown): object
  refusal(code: number, text: string): object
  tokenExpired: number
  loginNeeded: number
}

/** The app takes both 200 and 0 for success, but its picture uploads expect the one that their own family sends. */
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
  /** A further check of every call, which throws to refuse it. */
  check?: (call: Call) => void
}

/** The values of a query string are all texts. Ids keep their own types. */
export type QueryTexts<Payload> = {
  [Key in keyof Payload]: string & (Payload[Key] extends AnyId | undefined ? Payload[Key] : unknown)
}

/** Answers one endpoint. The third argument holds the headers and, in `query`, the parameters in the address of a POST. */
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

/** Fields that a subject adds to the answer of another one. */
interface Extension {
  admits: Admission
  fieldsFor(user: User | undefined, answer: unknown): object
}

/** Every endpoint of every family, by its exact address. */
export class Routes {
  private readonly byAddress = new Map<string, Route & { file?: string }>()
  private readonly extensions = new Map<string, Extension[]>()
  /** The file that is registering its answers. It is undefined for a test, which may replace an answer. */
  file?: string

  /** If two files answer the same address, both are wrong, whichever came first. The endpoint then fails and names them. */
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

/** Stands for "no method": it fits only an endpoint that all methods can call, and there is none. */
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

  /** Takes a picture upload: stores the picture and answers with its address. */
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
  /** Only for refreshing the token: here an expired token is accepted. */
  readonly evenExpired: Endpoints<None, 'postToken', None, User | undefined>

  constructor(family: FamilyOptions, routes: Routes, files: FileStore) {
    super(family, 'users', routes, files)
    this.patients = new Endpoints(family, 'patients', routes, files)
    this.counselors = new Endpoints(family, 'counselors', routes, files)
    this.anyone = new Endpoints(family, 'anyone', routes, files)
    this.evenExpired = new Endpoints(family, 'expired', routes, files)
  }
}
