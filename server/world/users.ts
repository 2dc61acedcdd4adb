import { avatarAddress } from '../pictures'
import { sampleAccounts, type SampleAccountName } from './sampleAccounts'

/** One person with an account: who they are and how they log in. */
interface Person {
  /** Community user id; also the chat id and the push alias. */
  id: number
  /** Number on the device platform: `yhbh` of a reading, `docid` of a counselor. */
  userNumber: number
  /** Single-sign-on id; it counts once a phone is bound. */
  ssoId: number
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
  /** Day of the diagnosis, "yyyy-MM-dd", or empty. */
  diabetesDate: string
  heightCm: number
  weightKg: number
  complications: string[]
  /** The bound counselor's `id`. */
  counselorId?: number
}

export interface Counselor extends Person {
  role: '1'
  /** The user id on the store server. */
  adminUserId: number
  hospitalId: number
  hospital: string
  department: string
  position: string
  /** 0 no application, 1 and 4 under review, 2 and 5 approved, 3 and 6 refused. */
  review: { state: number; remark: string; msg: string }
}

export type User = Patient | Counselor

export type Given<Kind extends User> = Partial<Kind> & { name: string }

export class Users {
  readonly all: User[] = []
  private readonly byId = new Map<number, User>()

  get(id: number): User | undefined {
    return this.byId.get(id)
  }

  counselorOf(patient: Patient): Counselor | undefined {
    const user = patient.counselorId === undefined ? undefined : this.byId.get(patient.counselorId)
    return user?.role === '1' ? user : undefined
  }

  patientsOf(counselor: Counselor): Patient[] {
    return this.all.filter((user) => user.role === '3' && user.counselorId === counselor.id) as Patient[]
  }

  /** Finds a user by phone number or account name. */
  byLogin(login: string): User | undefined {
    return login ? this.all.find((user) => user.phone === login || user.accountName === login) : undefined
  }

  sample(name: SampleAccountName): User {
    const user = this.byLogin(sampleAccounts[name].login)
    if (!user) throw new Error(`No sample account "${name}"`)
    return user
  }

  addPatient(given: Given<Patient>): Patient {
    return this.add({
      ...this.newPerson(given),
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
    const person = this.newPerson(given, true)
    return this.add({
      ...person,
      role: '1',
      adminUserId: 700_000 + person.id,
      hospitalId: 0,
      hospital: '',
      department: '内分泌科',
      position: '主治医师',
      review: { state: 2, remark: '', msg: '审核通过' },
      ...given,
    })
  }

  private newPerson({ name, sex, birthDate }: Given<User>, isDoctor = false): Person {
    const id = 20_001 + this.all.length
    return {
      id,
      userNumber: 100_000 + id,
      ssoId: 300_000 + id,
      shopUserId: 500_000 + id,
      phone: '',
      name,
      sex: '',
      birthDate: '',
      avatar: avatarAddress(name, { sex, birthDate, isDoctor }),
      province: '',
      city: '',
    }
  }

  private add<Kind extends User>(user: Kind): Kind {
    this.all.push(user)
    this.byId.set(user.id, user)
    return user
  }
}
