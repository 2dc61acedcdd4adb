declare const idSpace: unique symbol

/**
 * An id, as a number or a text: servers, queries and the phone's storage write the same id in both ways. It is passed on
 * unchanged and compared only by `sameId`. The ids of one user in different systems look alike, so each kind has its own
 * type, and the compiler refuses one in the place of another.
 */
type Id<Space extends string> = (number | string) & { readonly [idSpace]: Space }

/*
 * Servers send these ids under many names, which stand at each type. `UserId`, `userId`, `userid` and `id` do not tell the
 * kind: some records hold a user number there, others a community user id or an id of the shop. For a new endpoint, compare
 * a real answer with the ids of a known user.
 */

/** The user number on the device platform: `yhbh` or `UserID`; of a counselor also `docid`, `ysbh` or `ysid`. */
export type UserId = Id<'user'>
/**
 * The community user id, which is also the chat id and the push alias. Where an endpoint needs a patient's account, this
 * is meant. Names: `bbsid`, `bbsuserid`, `BbsuserId` and the like; of a patient also `patbbs`, `pat_bbs`, `patbbsid`,
 * `pat_bbsid` or `patuser`; of a counselor `docbbsid` or `doc_bbsid`; of an author `authorId`; in chats `SenderId`.
 */
export type BbsuserId = Id<'community'>
/** The single-sign-on id: `SsoId`, `ssoid` or `ssoUserId`. A user has one once a phone is bound. */
export type SsoId = Id<'single sign-on'>
/** The user id under which the store server knows a counselor: `adminUserId` or `storeuserid`. */
export type AdminUserId = Id<'admin'>
/** The device number of a glucose meter: `sbbh` of a reading, `dlm0` of a patient, `number` of a binding. */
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
