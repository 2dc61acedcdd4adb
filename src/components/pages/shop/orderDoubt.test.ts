import { expect, it, vi } from 'vitest'
import { loginOut } from '@/common/loginUtil'
import { getAccount, getItem, setUserItem } from '@/common/storage'
import { orderLineFor } from '../../../../server/checkout/queries'
import { findProduct } from '../../../../server/product/catalogue'
import { useLocalServers } from '../../../../testing/localServers'
import { basketOf } from './basket'
import { orderDoubtOf } from './orderDoubt'

const servers = useLocalServers()
const hourMs = 3_600_000

/** What the phone remembers of an order of this product, as a page finds it that opens now. */
function doubtOf(productId: number) {
  const product = findProduct(servers.world, productId) ?? expect.fail('no product')
  const products = [orderLineFor(servers.world.users.sample('patient'), product, 1)]
  return orderDoubtOf(basketOf({ type: 'detail', products }) ?? expect.fail('no basket'))
}

it('keeps the doubts of different orders apart, each for a day or until a logout', () => {
  servers.signIn('patient')
  doubtOf(502).doubt = 'cereal'
  vi.setSystemTime(Date.now() + 23 * hourMs)
  doubtOf(304).doubt = 'nuts'
  expect([doubtOf(502).doubt, doubtOf(304).doubt]).toEqual(['cereal', 'nuts'])
  vi.setSystemTime(Date.now() + hourMs)
  expect([doubtOf(502).doubt, doubtOf(304).doubt]).toEqual([undefined, 'nuts'])
  loginOut()
  servers.signIn('patient')
  expect(doubtOf(304).doubt).toBeUndefined()
})

it('knows after an update what the version before has kept as a draft', () => {
  servers.signIn('patient')
  const formerKey = `draft ${getAccount()} order of 502`
  setUserItem(formerKey, { changedAt: Date.now() - 23 * hourMs, doubt: 'cereal' })
  expect([doubtOf(502).doubt, doubtOf(502).doubt, getItem(formerKey)]).toEqual(['cereal', 'cereal', ''])
  doubtOf(502).forget()
  expect(doubtOf(502).doubt).toBeUndefined()
  setUserItem(formerKey, { changedAt: Date.now() - 24 * hourMs, doubt: 'cereal' })
  expect(doubtOf(502).doubt).toBeUndefined()
})
