declare const contract: unique symbol

/** A server path that also carries the types of what is sent to it and what it answers. At run time it is the plain path. */
export type Endpoint<Payload, Answer> = string & { readonly [contract]?: (payload: Payload) => Answer }

export type PayloadOf<E> = E extends { readonly [contract]?: (payload: infer Payload) => unknown } ? Payload : never
export type AnswerOf<E> = E extends { readonly [contract]?: (payload: never) => infer Answer } ? Answer : never

/** `endpoint<GlucoseEntry, void>('/Glucose/add')`; with no payload: `endpoint<void, User>(…)`. */
export function endpoint<Payload, Answer>(path: string): Endpoint<Payload, Answer> {
  return path as Endpoint<Payload, Answer>
}
