import type { FileUpload } from '@/platform/http'
import { writeAddress } from '@/platform/writeAddress'
import type { AnswerOf, Endpoint, PayloadOf, RequestMethod } from './endpoint'
import { envConfig } from './envConfig'
import { RequestFailure } from './failure'
import { handleQuorvelLoginError, handleShopLoginError } from './loginUtil'
import { createFamily, type ServerRequest } from './requestFamily'
import { getMyAdminId } from './store'
import { checkEmpty, isDoctor, isLogin } from './storage'
import { refreshThrough } from './token'

interface MainOptions {
  /** Another base address of the main family. */
  baseUrl?: string
  /**
   * For requests that the user has not started: a failure is not shown to them, and they are not asked to log in.
   * `tellFailure` can still show it.
   */
  quiet?: boolean
}

/**
 * `get(endpoint, payload, options)` calls an endpoint. The endpoint says by which method it is called and what the
 * types of payload and answer are; an endpoint without a payload is called without one. The promise gives the unwrapped
 * answer, or rejects with a `RequestFailure`. By then the user has been told of the failure, with two exceptions, which
 * are left to `tellFailure`: the shop or the store has refused, or the login cannot be renewed and the user has read so
 * before.
 */
type Method<Name extends RequestMethod, Options = NoOptions> = <E extends Endpoint<Name, never, unknown>>(
  endpoint: E,
  ...given: Given<PayloadOf<E>, Options>
) => Promise<AnswerOf<E>>
interface NoOptions {
  baseUrl?: undefined
  quiet?: undefined
}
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
  reason: ({ code, tips, msg }) => ({ code, text: tips || msg }),
  tellsReason: true,
  recover: handleQuorvelLoginError,
})

const mainGet = <Name extends RequestMethod>(base: string) =>
  method<Name, MainOptions>((path, params, { baseUrl = base, quiet }) =>
    main.send({ method: 'GET', url: `${baseUrl}${writeAddress(path, params ?? {})}`, quiet }),
  )
const mainPost = <Name extends RequestMethod>(base: string) =>
  method<Name, MainOptions>((path, data, { baseUrl = base, quiet }) =>
    main.send({ method: 'POST', url: `${baseUrl}${path}`, data, quiet }),
  )

export const get = mainGet<'get'>(envConfig.quorvelApiUrl)
export const getNew = mainGet<'getNew'>(envConfig.quorvelApiUrlNew)
export const post = mainPost<'post'>(envConfig.quorvelApiUrl)
export const postNew = mainPost<'postNew'>(envConfig.quorvelApiUrlNew)
/** Knowledge articles. */
export const getWebSite: Method<'getWebSite'> = mainGet(envConfig.websiteUrl)
/** Only for refreshing the token: this request is sent at once, even if the token has expired. */
export const postToken = method<'postToken', Pick<MainOptions, 'quiet'>>((path, data, { quiet }) =>
  main.sendNow({ method: 'POST', url: `${envConfig.quorvelApiUrl}${path}`, data, quiet }),
)
refreshThrough(postToken)

/**
 * `upload(uploadbingliImg, path, { onProgress })` sends a picture, given by its path on the phone, and gives its address on
 * the server. A failure is not shown to the user: the grid marks the picture.
 */
export const upload = uploadTo<'upload'>(envConfig.quorvelApiUrl)
export const uploadNew = uploadTo<'uploadNew'>(envConfig.quorvelApiUrlNew)

const shopAnswers = {
  read: ({ Status, Result }: ShopAnswer) => (Status === 0 || Status === '0' ? { result: Result } : undefined),
  /**
   * 20001 means that the shop no longer accepts the login. If only the token has expired (the phone's clock may be behind),
   * a fresh one is enough.
   */
  wantsFreshToken: ({ Status }: ShopAnswer) => Number(Status) === 20001 && isLogin(),
  reason: ({ Status, Msg }: ShopAnswer) => ({ code: Status, text: Msg }),
}

const shop = createFamily<ShopAnswer>({
  ...shopAnswers,
  mark: '【网络请求-shop】',
  recover: handleShopLoginError,
})

export const getShop = plain<'getShop'>(shop.send, 'GET', envConfig.shopApiUrl)
export const postShop = plain<'postShop'>(shop.send, 'POST', envConfig.shopApiUrl)
/** A static file of the shop; the random number keeps caches from answering. */
export const getShopJson = method<'getShopJson'>((path, data) =>
  shop.send({ method: 'GET', url: `${envConfig.shopBaseUrl}${path}?v=${Math.random()}`, data }),
)

const store = createFamily<ShopAnswer>({
  ...shopAnswers,
  mark: '【网络请求-store】',
  recover: handleShopLoginError,
  headers: async () => ({ adminUserId: await getMyAdminId(post) }),
})

export const getStore = plain<'getStore'>(store.send, 'GET', envConfig.storeUrl)
export const postStore = plain<'postStore'>(store.send, 'POST', envConfig.storeUrl)

function plain<Name extends RequestMethod>(
  send: (request: ServerRequest) => Promise<unknown>,
  verb: ServerRequest['method'],
  base: string,
): Method<Name, Pick<MainOptions, 'quiet'>> {
  return method((path, data, { quiet }) => send({ method: verb, url: `${base}${path}`, data, quiet }))
}

function method<Name extends RequestMethod, Options = NoOptions>(
  send: (path: string, payload: unknown, options: MainOptions) => Promise<unknown>,
): Method<Name, Options> {
  return (async (
    { path, read, owner }: Endpoint<Name, never, unknown>,
    payload?: Record<string, unknown>,
    options: MainOptions = {},
  ) => {
    const isOfNobody = owner && isDoctor() && checkEmpty(payload?.[owner.field])
    if (isOfNobody && !read)
      throw new RequestFailure('refused', `${path}: no ${owner.field}`, { text: `该患者未绑定${owner.comesWith}` })
    const answer = isOfNobody ? null : await send(path, payload, options)
    try {
      return read ? read(answer) : answer
    } catch (error) {
      throw new RequestFailure('unanswered', `${path}: ${(error as Error).message}`)
    }
  }) as Method<Name, Options>
}

function uploadTo<Name extends 'upload' | 'uploadNew'>(base: string) {
  return async (
    { path }: Endpoint<Name, FormData, string>,
    filePath: string,
    options: Pick<FileUpload, 'onProgress' | 'signal'> = {},
  ): Promise<string> => {
    const file = { ...options, filePath }
    const address = await main.send({ method: 'POST', url: `${base}${path}`, file, quiet: true })
    if (typeof address !== 'string') throw new RequestFailure('unanswered', `${path}: no address`)
    return address
  }
}
