import { writeAddress } from '@/platform/writeAddress'

/** How a path is called: the methods of the module `request`. The name says which server answers, and whether it is a GET or a POST. */
export type RequestMethod =
  | 'get'
  | 'getNew'
  | 'post'
  | 'postNew'
  | 'getWebSite'
  | 'postToken'
  | 'upload'
  | 'uploadNew'
  | 'getShop'
  | 'postShop'
  | 'getShopJson'
  | 'getStore'
  | 'postStore'

/**
 * Makes a proper record of a server's answer, even if something in it is missing or odd. Throws if it is a different kind of
 * answer altogether.
 */
type ReadAnswer<Answer> = (answer: unknown) => Answer

/**
 * A server path with how it is called, what is sent to it, what it answers and how that answer is read. Two endpoints may
 * have one path: each reads the answer for itself. One that takes several methods names them all:
 * `Endpoint<'getShop' | 'postShop', …>`.
 */
export class Endpoint<Method extends RequestMethod, Payload, Answer, Query = void> {
  /** Does not exist at run time: the compiler reads the types from it. */
  declare readonly contract: (method: Method, payload: Payload, query: Query) => Answer

  constructor(
    readonly path: string,
    readonly read?: ReadAnswer<Answer>,
    readonly owner?: { field: string; comesWith: string },
  ) {}

  /**
   * For records that the server finds by a single key of a patient (the payload's `field`): by the user number, which
   * comes with a glucose meter, or by the account, which comes with a phone number. If the key is missing, the server
   * would take 0, which is anybody's. So when a counselor asks about a patient without the key, nothing is sent: a read
   * finds nothing, and a save is refused. Patients need no key, since their token names them. An endpoint does without this
   * if its screens open only for a patient who has the key.
   */
  ofOwner(field: keyof Payload & string, comesWith: '血糖仪' | '手机号'): this {
    return new Endpoint(this.path, this.read, { field, comesWith }) as this
  }

  toString(): string {
    return this.path
  }
}

export type PayloadOf<E> = E extends {
  readonly contract: (method: never, payload: infer Payload, query: never) => unknown
}
  ? Payload
  : never
export type AnswerOf<E> = E extends { readonly contract: (method: never, payload: never, query: never) => infer Answer }
  ? Answer
  : never

type Builder<Method extends RequestMethod> = <Payload = void, Answer = void, Query = void>(
  path: string,
  ...read: [Answer] extends [void] ? [] : [ReadAnswer<Answer>]
) => Endpoint<Method, Payload, Answer, Query>

const build = (path: string, read?: ReadAnswer<unknown>): never => new Endpoint(path, read) as never

/**
 * `InputSugarData: endpoint.postNew<GlucoseEntry, void>('/patient/sugar/InputSugarData')`: only `request.postNew` sends it,
 * and only with a `GlucoseEntry`. Without a payload the first type is `void`. A POST that wants parameters in its address
 * besides its body has their type third (see `withQuery`). The second argument reads the answer (see `api/answers.ts`).
 */
export const endpoint = {
  /** The main API. */
  get: build as Builder<'get'>,
  post: build as Builder<'post'>,
  /** The new API; the version-2 API of the community and the diet records has the same address. */
  getNew: build as Builder<'getNew'>,
  postNew: build as Builder<'postNew'>,
  /** Knowledge articles. */
  getWebSite: build as Builder<'getWebSite'>,
  /** Only for refreshing the token. */
  postToken: build as Builder<'postToken'>,
  /** A picture file to the main or to the new API; the answer is its address. */
  upload: build as (path: string) => Endpoint<'upload', FormData, string>,
  uploadNew: build as (path: string) => Endpoint<'uploadNew', FormData, string>,
  getShop: build as Builder<'getShop'>,
  postShop: build as Builder<'postShop'>,
  /** A static file of the shop. */
  getShopJson: build as Builder<'getShopJson'>,
  getStore: build as Builder<'getStore'>,
  postStore: build as Builder<'postStore'>,
}

/**
 * Fills in the address of a POST that wants parameters there besides its body:
 * `request.postNew(withQuery(SetWeekSuggest, { bbsid }), days)`. What is undefined or null is not sent.
 */
export function withQuery<Method extends RequestMethod, Payload, Answer, Query extends object>(
  { path, read }: Endpoint<Method, Payload, Answer, Query>,
  query: NoInfer<Query>,
): Endpoint<Method, Payload, Answer> {
  return new Endpoint(writeAddress(path, query), read)
}
