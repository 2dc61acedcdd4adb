/*
 * Opens the address form to edit the user's first address, or to add one when there is no user or
 * address.
 */
import type { SampleQueries } from '../control/screenAnswers'
import type { User } from '../world/users'
import { addressesOf } from './data'

const queries: SampleQueries = {
  '/pages/shop/user/address/manage': (user: User | undefined) => {
    const [address] = user ? addressesOf(user) : []
    return address ? { type: 'edit', address } : { type: 'add' }
  },
}
export default queries
