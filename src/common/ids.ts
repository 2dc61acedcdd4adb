declare const idSpace: unique symbol

/**
 * An id, as a number or a text: servers, queries and the phone's storage write the same id in both ways. It is passed on
 * unchanged and compared only by `sameId`. The ids of one user in different systems look alike, so each kind has its own
 * type, and the compiler refuses one in the place of another.
 */
type Id<Space extends string> = (number | string) & { readonly [idSpace]: Space }

/** The user number on the device platform: `yhbh` of a patient, `docid` of a counselor. */
export type UserId = Id<'user'>
/** The community user id, which is also the chat id and the push alias: `BbsuserId`, `bbsid`, `patbbs`. */
export type BbsuserId = Id<'community'>
/** The single-sign-on id; a user has one once a phone is bound. */
export type SsoId = Id<'single sign-on'>
/** The user id under which the store server knows a counselor. */
export type AdminUserId = Id<'admin'>
/** The device number of a glucose meter: `sbbh` of a reading, `dlm0` of a patient. */
export type MeterNumber = Id<'meter'> & string

export type AnyId = UserId | BbsuserId | SsoId | AdminUserId | MeterNumber

/** For servers that take an id only as a number: `numeric(patient.BbsuserId)`. */
export type Numeric<Kind extends AnyId> = Kind & number

/** Keeps whether the value is a number or a text. */
type Branded<Value, Kind extends AnyId> = (Value extends number ? number : string) & Kind
const brand =
  <Kind extends AnyId>() =>
  <Value extends number | string>(value: Value) =>
    value as unknown as Branded<Value, Kind>

/*
 * These give a bare value the type of its kind of id: `userId(105)` in a test, or a number that was scanned. The user's own
 * ids, servers' records and queries have their types already.
 */
export const userId = brand<UserId>()
export const bbsuserId = brand<BbsuserId>()
export const ssoId = brand<SsoId>()
export const adminUserId = brand<AdminUserId>()
export const meterNumber = brand<MeterNumber>()

export function numeric<Kind extends AnyId>(id: Kind): Numeric<Kind> {
  return Number(id) as Numeric<Kind>
}

/** Whether both ids are the same. A missing id ("", 0, "null" …) is equal to none, not even to another missing one. */
export function sameId<Space extends string>(
  one: Id<Space> | null | undefined,
  other: Id<NoInfer<Space>> | null | undefined,
): boolean {
  const text = String(one ?? '')
  return text === String(other ?? '') && !['', '0', 'null', 'undefined'].includes(text)
}
