import type { PickUpPoint } from '@/api/checkout'
import type { User } from '../world/users'
import { worldOf } from '../world/users'

/** Ids of the products that hospitals keep in stock. */
const keptProducts = [104, 111]

/** Where the buyer can fetch an order: at the hospital of their counselor, if it keeps one of the products. */
export function pickUpPointsOf(buyer: User, productIds: readonly number[]): PickUpPoint[] {
  const counselor = buyer.role === '1' ? buyer : worldOf(buyer).users.counselorOf(buyer)
  if (!counselor?.hospital || !productIds.some((id) => keptProducts.includes(id))) return []
  return [
    {
      ID: counselor.hospitalId,
      HospName: counselor.hospital,
      HospAddress: `${counselor.province}${counselor.city}健康路 1 号门诊楼一层便民服务处`,
      IsDefault: true,
    },
  ]
}
