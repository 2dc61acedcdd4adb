import { expect, it, vi } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { doubtsOf } from './doubts'
import { loginOut } from './loginUtil'

const servers = useLocalServers()
const withdrawals = doubtsOf<{ workload: string }>('withdrawal')
const payments = doubtsOf<{ orderNumber: string }>('payment')

it('outlives the logout, for the account alone that has sent', () => {
  servers.signIn('counselor')
  const sent = withdrawals.keep({ workload: '100' })
  loginOut()
  expect(withdrawals.all()).toEqual([])
  servers.signIn('patient')
  expect(withdrawals.all()).toEqual([])
  const other = withdrawals.keep({ workload: '200' })
  withdrawals.keep({ ...sent, workload: '300' }) // news of that user's request, which comes only now
  expect(withdrawals.all()).toEqual([other])

  servers.signIn('counselor')
  expect([withdrawals.all(), payments.all()]).toEqual([[{ ...sent, workload: '300' }], []])
  withdrawals.drop(sent)
  expect(withdrawals.all()).toEqual([])
})

it('ends when there is nothing left to find out', () => {
  servers.signIn('patient')
  payments.keep({ orderNumber: '7' })
  withdrawals.keep({ workload: '100' })
  expect(payments.all()).toMatchObject([{ orderNumber: '7' }])
  vi.setSystemTime(Date.now() + 86_400_000)
  expect([payments.all(), withdrawals.all()]).toMatchObject([[], [{ workload: '100' }]])
})
