declare const contract: unique symbol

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
 * A server path that also carries how it is called, what is sent to it and what it answers. At run time it is the plain
 * path. One that takes several methods names them all: `Endpoint<'getShop' | 'postShop', …>`.
 */
export type Endpoint<Method extends RequestMethod, Payload, Answer> = string & {
  readonly [contract]: (method: Method, payload: Payload) => Answer
}

export type PayloadOf<E> = E extends { readonly [contract]: (method: never, payload: infer Payload) => unknown }
  ? Payload
  : never
export type AnswerOf<E> = E extends { readonly [contract]: (method: never, payload: never) => infer Answer }
  ? Answer
  : never

/** Makes a record of what a server has sent, whatever is missing or odd in it, or throws when it is no such answer at all. */
export type ReadAnswer<Answer> = (answer: unknown) => Answer

type Builder<Method extends RequestMethod> = <Payload = void, Answer = void>(
  path: string,
  read?: ReadAnswer<Answer>,
) => Endpoint<Method, Payload, Answer>

const readers = new Map<string, ReadAnswer<unknown>>()

function typed(path: string, read?: ReadAnswer<unknown>): never {
  if (read) readers.set(path, read)
  return path as never
}

/** For the request layer: the answer as the screens may rely on it. */
export function readAnswer(path: string, answer: unknown): unknown {
  const read = readers.get(path.replace(/\?.*/, ''))
  return read ? read(answer) : answer
}

/**
 * `InputSugarData: endpoint.postNew<GlucoseEntry, void>('/patient/sugar/InputSugarData')`: only `request.postNew` sends it, and
 * only with a `GlucoseEntry`. Without a payload the first type is `void`. Where one odd field could take a whole screen with
 * it, the second argument checks the answer (see `api/answers.ts`).
 */
export const endpoint = {
  /** The main API. */
  get: typed as Builder<'get'>,
  post: typed as Builder<'post'>,
  /** The new API; the version-2 API of the community and the diet records has the same address. */
  getNew: typed as Builder<'getNew'>,
  postNew: typed as Builder<'postNew'>,
  /** Knowledge articles. */
  getWebSite: typed as Builder<'getWebSite'>,
  /** The token refresh alone. */
  postToken: typed as Builder<'postToken'>,
  /** A picture file to the main or to the new API; the answer is its address. */
  upload: typed as (path: string) => Endpoint<'upload', FormData, string>,
  uploadNew: typed as (path: string) => Endpoint<'uploadNew', FormData, string>,
  getShop: typed as Builder<'getShop'>,
  postShop: typed as Builder<'postShop'>,
  /** A static file of the shop. */
  getShopJson: typed as Builder<'getShopJson'>,
  getStore: typed as Builder<'getStore'>,
  postStore: typed as Builder<'postStore'>,
}

/**
 * An endpoint with parameters in its address, for a POST that wants some there besides its body:
 * `request.postNew(withQuery(SetWeekSuggest, { bbsid }), days)`. What is undefined is not sent.
 */
export function withQuery<Path extends string>(path: Path, parameters: object): Path {
  const pairs = Object.entries(parameters).filter(([, value]) => value !== undefined)
  if (!pairs.length) return path
  const query = pairs.map(([key, value]) => `${key}=${encodeURIComponent(String(value))}`).join('&')
  return `${path}${path.includes('?') ? '&' : '?'}${query}` as Path
}
