import type { AdminUserId, BbsuserId, Numeric, SsoId, UserId } from '@/common/ids'
import { avatarAddress } from '../core/pictures'
import { hashOf } from './random'
import type { SampleAccountName, SampleAccounts } from './sampleAccounts'
import { yearsSince } from './times'
import type { World } from './world'

/** One person with an account: who they are and how they log in. */
interface Person {
  /** Community user id; also the chat id and the push alias. */
  id: Numeric<BbsuserId>
  /** Number on the device platform: `yhbh` of a reading, `docid` of a counselor. */
  userNumber: Numeric<UserId>
  /** Single-sign-on id; it counts once a phone is bound. */
  ssoId: Numeric<SsoId>
  shopUserId: number
  /** Empty while no phone is bound. */
  phone: string
  /** Name for the password login, besides the phone number. */
  accountName?: string
  /** MD5 in lower-case hexadecimal; absent for an account without a password. */
  passwordDigest?: string
  name: string
  sex: '男' | '女' | ''
  /** "yyyy-MM-dd", or empty. */
  birthDate: string
  avatar: string
  province: string
  city: string
}

export interface Patient extends Person {
  role: '3'
  /** One of the app's six kinds, or empty. */
  diabetesType: string
  /**
   * Day of the diagnosis, "yyyy-MM-dd", or empty. For somebody without diabetes it is the day on which they last saved
   * their profile.
   */
  diabetesDate: string
  heightCm: number
  weightKg: number
  complications: string[]
  /** The bound counselor's `id`. */
  counselorId?: Numeric<BbsuserId>
  /** For how many days the patient has not measured. Without it they may have measured today. */
  daysWithoutReading?: number
}

export interface Counselor extends Person {
  role: '1'
  /** The user id on the store server. */
  adminUserId: Numeric<AdminUserId>
  hospitalId: number
  hospital: string
  department: string
  position: string
  /** 0 no application, 1 and 4 under review, 2 and 5 approved, 3 and 6 refused. */
  review: { state: number; remark: string; msg: string }
}

export type User = Patient | Counselor

export type Given<Kind extends User> = Partial<Kind> & { name: string }

/**
 * A large group of patients of one counselor. They are created when somebody first asks for the counselor or one of them.
 */
interface Panel {
  counselor: Counselor
  firstId: number
  count: number
  add: () => void
}

const worlds = new WeakMap<User, World>()

/** The sample world to which a user belongs. */
export function worldOf(user: User): World {
  const world = worlds.get(user)
  if (!world) throw new Error(`${user.name} lives in no world`)
  return world
}

const newcomers = new WeakSet<User>()

/**
 * Whether the account was created without a profile or an approval. Such a user has no history, even if they fill in
 * their profile later.
 */
export const isNew = (user: User): boolean => newcomers.has(user)

export const isApproved = ({ review }: Counselor): boolean => [2, 5].includes(review.state)

/** Undefined for somebody without diabetes, or if the day of the diagnosis is unknown. */
export const yearsWithDiabetes = ({ diabetesType, diabetesDate }: Patient, now: Date): number | undefined =>
  diabetesDate && !['预防', '非糖尿病'].includes(diabetesType) ? yearsSince(diabetesDate, now) : undefined

export class Users {
  readonly all: User[] = []
  /** The ready accounts, with a few words about each. */
  readonly samples = new Map<SampleAccountName, { user: User; about: string }>()
  private readonly byId = new Map<number, User>()
  private nextId = 20_001
  private nextPanelId = 40_001
  private readonly panels: Panel[] = []

  constructor(private readonly world: World) {}

  get(id: BbsuserId | undefined): User | undefined {
    const number = Number(id)
    this.makePanel(
      ({ counselor, firstId, count }) => number === counselor.id || (number >= firstId && number < firstId + count),
    )
    return this.byId.get(number)
  }

  counselorOf({ counselorId }: Patient): Counselor | undefined {
    const user = this.get(counselorId)
    return user?.role === '1' ? user : undefined
  }

  patientsOf(counselor: Counselor): Patient[] {
    this.makePanel((panel) => panel.counselor === counselor)
    return this.patients().filter(({ counselorId }) => counselorId === counselor.id)
  }

  patients(): Patient[] {
    return this.all.filter((user) => user.role === '3')
  }

  counselors(): Counselor[] {
    return this.all.filter((user) => user.role === '1')
  }

  /** Finds a user by phone number or account name. */
  byLogin(login: string): User | undefined {
    return login ? this.all.find((user) => user.phone === login || user.accountName === login) : undefined
  }

  sample<Name extends SampleAccountName>(name: Name): SampleAccounts[Name] {
    const sample = this.samples.get(name)
    if (!sample) throw new Error(`No sample account "${name}"`)
    return sample.user as SampleAccounts[Name]
  }

  /** Makes a user a ready account, which can be logged in by this name. */
  offer<Name extends SampleAccountName>(name: Name, user: SampleAccounts[Name], about: string) {
    this.samples.set(name, { user, about })
  }

  addPatient(given: Given<Patient>): Patient {
    return this.add({
      ...this.newPerson(given.name),
      role: '3',
      diabetesType: '',
      diabetesDate: '',
      heightCm: 0,
      weightKg: 0,
      complications: [],
      ...given,
    })
  }

  addCounselor(given: Given<Counselor>): Counselor {
    const person = this.newPerson(given.name)
    return this.add({
      ...person,
      role: '1',
      adminUserId: adminUserIdOf(person),
      hospitalId: 0,
      hospital: '',
      department: '内分泌科',
      position: '主治医师',
      review: { state: 2, remark: '', msg: '审核通过' },
      ...given,
    })
  }

  /**
   * Lets a subject add people of its own. Their ids come from a range of that subject, so they do not change when others add
   * people.
   */
  addFrom(subject: string, add: (world: World) => void) {
    this.withIdsFrom(100_000 + 100 * (hashOf(subject) % 9_000), () => add(this.world))
  }

  /**
   * For groups of patients so large that the servers would start slowly. `add` is called when one of them is first needed.
   */
  addPanel(counselor: Counselor, count: number, add: () => void) {
    this.panels.push({ counselor, firstId: this.nextPanelId, count, add })
    this.nextPanelId += count
  }

  private makePanel(isWanted: (panel: Panel) => boolean) {
    const panel = this.panels.find(isWanted)
    if (!panel) return
    this.panels.splice(this.panels.indexOf(panel), 1)
    this.withIdsFrom(panel.firstId, panel.add)
  }

  private withIdsFrom(first: number, add: () => void) {
    const next = this.nextId
    this.nextId = first
    add()
    this.nextId = next
  }

  private newPerson(name: string): Person {
    const id = this.nextId++
    return {
      id: idIn<BbsuserId>(0, id),
      userNumber: idIn<UserId>(1, id),
      ssoId: idIn<SsoId>(2, id),
      shopUserId: 3_000_000 + id,
      phone: '',
      name,
      sex: '',
      birthDate: '',
      avatar: avatarAddress(name),
      province: '',
      city: '',
    }
  }

  private add<Kind extends User>(user: Kind): Kind {
    if (this.byId.has(user.id)) throw new Error(`${user.name} has the id of somebody else`)
    this.all.push(user)
    this.byId.set(user.id, user)
    worlds.set(user, this.world)
    if (user.role === '3' ? !user.diabetesType : user.review.state !== 2) newcomers.add(user)
    return user
  }
}

/** The number by which the store knows a counselor. */
export const adminUserIdOf = ({ id }: Person) => idIn<AdminUserId>(4, id)

/** Each kind of id has its own range of numbers. So an id in the wrong place finds nobody, and not somebody else. */
function idIn<Id>(space: number, number: number): Id & number {
  return (space * 1_000_000 + number) as Id & number
}
