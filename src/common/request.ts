import { showToast } from '@/platform/dialogs'
import type { AnswerOf, Endpoint, PayloadOf } from './endpoint'
import { envConfig } from './envConfig'
import { handleQuorvelLoginError, handleShopLoginError } from './loginUtil'
import { createFamily, type ServerRequest } from './requestFamily'
import { getMyAdminId } from './store'
import { refreshThrough } from './token'

export interface RequestOptions {
  /** False for a caller that manages the loading indicator itself; otherwise it ends with the request. */
  hideLoading?: boolean
}

export interface MainOptions extends RequestOptions {
  /** Another base address of the main family. */
  baseUrl?: string
}

/**
 * `get(endpoint, payload, options)`: the endpoint says what is sent and what comes back; one without a payload is called
 * without. The call ends with the unwrapped answer. It rejects with the refused answer or, when none came, with a text;
 * the user has been told by then, except of a refusal by the shop or the store: its `Msg` is for the screen to show.
 */
type Method<Options> = <E extends Endpoint<never, unknown>>(
  endpoint: E,
  ...given: Given<PayloadOf<E>, Options>
) => Promise<AnswerOf<E>>
type Given<Payload, Options> = [Payload] extends [void]
  ? [payload?: undefined, options?: Options]
  : [payload: Payload, options?: Options]

interface MainAnswer {
  code?: unknown
  data?: unknown
  msg?: string
  tips?: string
}

interface ShopAnswer {
  Status?: unknown
  Msg?: string
  Result?: unknown
}

const main = createFamily<MainAnswer>({
  mark: '【网络请求-quorvel】',
  read(answer) {
    const { code, data } = answer
    if (code === 200 || code === '200' || code === 0) return { result: data }
    return code ? undefined : { result: answer }
  },
  wantsFreshToken: ({ code }) => Number(code) === 4004,
  tell({ tips, msg }) {
    const text = tips || msg
    if (text) showToast(text)
  },
  recover: handleQuorvelLoginError,
})

const mainGet = (base: string) =>
  method<MainOptions>((path, params, { baseUrl = base, hideLoading }) =>
    main.send({ method: 'GET', url: `${baseUrl}${path}${queryText(params)}`, hideLoading }),
  )
const mainPost = (base: string) =>
  method<MainOptions>((path, data, { baseUrl = base, hideLoading }) =>
    main.send({ method: 'POST', url: `${baseUrl}${path}`, data, hideLoading }),
  )

export const get = mainGet(envConfig.quorvelApiUrl)
export const getNew = mainGet(envConfig.quorvelApiUrlNew)
export const post = mainPost(envConfig.quorvelApiUrl)
export const postNew = mainPost(envConfig.quorvelApiUrlNew)
/** Knowledge articles. */
export const getWebSite: Method<RequestOptions> = mainGet(envConfig.websiteUrl)
/** For the token refresh alone: it is sent whatever the token's age. */
export const postToken = method<unknown>((path, data) =>
  main.sendNow({ method: 'POST', url: `${envConfig.quorvelApiUrl}${path}`, data, hideLoading: false }),
)
refreshThrough(postToken)

const readShopAnswer = ({ Status, Result }: ShopAnswer) =>
  Status === 0 || Status === '0' ? { result: Result } : undefined

const shop = createFamily<ShopAnswer>({
  mark: '【网络请求-shop】',
  read: readShopAnswer,
  recover: handleShopLoginError,
})

export const getShop = plain(shop.send, 'GET', envConfig.shopApiUrl)
export const postShop = plain(shop.send, 'POST', envConfig.shopApiUrl)
/** A static file of the shop; the random number keeps caches from answering. */
export const getShopJson = method<RequestOptions>((path, data, { hideLoading }) =>
  shop.send({ method: 'GET', url: `${envConfig.shopBaseUrl}${path}?v=${Math.random()}`, data, hideLoading }),
)

const store = createFamily<ShopAnswer>({
  mark: '【网络请求-store】',
  read: readShopAnswer,
  recover: (answer) => Promise.reject(answer),
  headers: async () => ({ adminUserId: await getMyAdminId(post) }),
})

export const getStore = plain(store.send, 'GET', envConfig.storeUrl)
export const postStore = plain(store.send, 'POST', envConfig.storeUrl)

function plain(
  send: (request: ServerRequest) => Promise<unknown>,
  verb: ServerRequest['method'],
  base: string,
): Method<RequestOptions> {
  return method<RequestOptions>((path, data, { hideLoading }) =>
    send({ method: verb, url: `${base}${path}`, data, hideLoading }),
  )
}

function method<Options>(
  send: (path: string, payload: unknown, options: Partial<Options>) => Promise<unknown>,
): Method<Options> {
  return ((path: string, payload?: unknown, options: Partial<Options> = {}) =>
    send(path, payload, options)) as Method<Options>
}

/** A parameter that is undefined is not sent. */
function queryText(params: unknown): string {
  const pairs = Object.entries(params ?? {}).filter(([, value]) => value !== undefined)
  return pairs.length ? `?${pairs.map(([key, value]) => `${key}=${encodeURIComponent(String(value))}`).join('&')}` : ''
}
