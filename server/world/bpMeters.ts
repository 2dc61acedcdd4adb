/*
 * Keeps the bindings between blood-pressure meters and users in one list, searched by device
 * number or by user. The constructor binds a first meter to the sample patient, who must have been
 * offered by then, or `users.sample` throws.
 */
import type { BpMeterBinding } from '@/api/bpDevice'
import type { User, Users } from './users'

/** Networked blood-pressure meters with an owner; any other of their numbers can be bound. */
export class BpMeters {
  private readonly bound: BpMeterBinding[] = []

  constructor(users: Users) {
    this.bind('868120045512347', users.sample('patient'), 7001)
  }

  get(imei: string): BpMeterBinding | undefined {
    return this.bound.find(({ IMEI }) => IMEI === imei)
  }

  of(user: User): BpMeterBinding | undefined {
    return this.bound.find(({ UserId }) => UserId === user.id)
  }

  bind(IMEI: string, { id: UserId }: User, Id: number) {
    this.bound.push({ Id, UserId, IMEI, IsDelete: 0 })
  }

  /**
   * Needs the very object that `get` or `of` has returned, since `indexOf` compares by identity.
   */
  unbind(binding: BpMeterBinding) {
    this.bound.splice(this.bound.indexOf(binding), 1)
  }
}
