/** A server's "no", thrown by a handler; the family that was called writes it into its own envelope. */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    text: string,
  ) {
    super(text)
  }
}

export const refusalCode = {
  /** The usual refusal of the main families; the app shows its text. */
  refused: 500,
  /** The app opens the page that binds a phone number, then sends the request again. */
  noPhone: 4000,
  /** The app fetches a new token, then sends the request again. */
  tokenExpired: 4004,
  /** The shop's own: the app logs out and opens the login page. */
  shopLoginExpired: 20001,
} as const

/** `refuse(refusalCode.refused, '验证码错误')` becomes `code` and `tips`, or in the shop and the store `Status` and `Msg`. */
export function refuse(code: number, text: string): never {
  throw new Refusal(code, text)
}
