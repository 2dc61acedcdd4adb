/*
 * Turns a group reference into patients, and an id into the counselor's own group, refusing what
 * does not exist.
 */
import type { GroupReference } from '@/api/patientGroup'
import { refusalCode, refuse } from '../core/refuse'
import { type Counselor, type Patient, worldOf } from '../world/users'
import { groupsOf, type OwnGroup } from './data'
import { subsets } from './subsets'

export function patientsIn(counselor: Counselor, { wayId, dataId }: GroupReference): Patient[] {
  // A nonzero dataId wins over wayId. The members are copied, so callers cannot alter the group
  // through the list.
  if (Number(dataId)) return [...ownGroup(counselor, dataId).members]
  const subset = subsets[Number(wayId)] ?? refuse(refusalCode.refused, '没有该分组')
  return worldOf(counselor).users.patientsOf(counselor).filter(subset.holds(counselor))
}

export function ownGroup(counselor: Counselor, dataId: string | number | null): OwnGroup {
  // Ids are stored as text, so the number 3101 also finds '3101'.
  const group = groupsOf(counselor).own.find(({ id }) => id === String(dataId))
  return group ?? refuse(refusalCode.refused, '该分组已不存在')
}
