/*
 * Drives the withdrawal screens as a counselor through the texts on them, then checks the screen,
 * the toasts and the records behind the simulated server. Tests change those records directly
 * through `accountsOf` and the review state to play the part of something that happens elsewhere
 * while a page is open. A fault queued with `servers.faults.next` hits the next request to its
 * endpoint, so the order of queueing and tapping matters, and the same tap succeeds when it is
 * repeated.
 */
import { expect, it } from 'vitest'
import { withdrawalEndpoints } from '@/api/withdrawal'
import { pageUrl } from '@/platform/navigation'
import { accountsOf } from '../../../../server/withdrawal/accounts'
import { cashOf } from '../../../../server/withdrawal/cash'
import { eventually, openApp, servers } from '../../../../testing/app'
import { wakeAt } from '../../../../testing/wakeAt'

const pool = '/pages/doctor/withdraw/withdraw-workload'
/**
 * A function, not a constant, so that the user is looked up in the world that `servers` holds at
 * the time of the call.
 */
const counselor = () => servers.world.users.sample('counselor')

it.each([
  [0, true],
  [1, false],
  [2, true],
  [3, false],
  [4, false],
  [5, true],
  [6, false],
])('lets a counselor whose review has the state %s withdraw: %s', async (state, may) => {
  const app = await openApp(pool, { as: 'counselor' })
  await app.sees('1工作量 = 1.1元')
  // Changed only after the page has shown its rate. The seven rows can pass together only if the
  // page goes by the state at the time of the tap, not by the one it opened with.
  counselor().review.state = state
  await app.tap('立即提取')
  await app.sees(may ? '到账方式：' : '您的信息正在复审中')
})

it('deletes the record of one withdrawal alone, and all of them only after a question', async () => {
  const app = await openApp(pool, { as: 'counselor' })
  await app.tap('处理中')
  await app.sees('处理进度')
  await app.tap('删除记录')
  await app.tap('确定')
  await eventually(() => expect(app.screen()).toBe(pool.slice(1)))
  // The record in progress has to go while the paid one stays, which shows that a single record
  // was deleted.
  await eventually(() => expect(app.text()).not.toContain('处理中'))
  expect(app.text()).toContain('提取成功')

  // Refuses the first deletion of all records. The list must then still hold its paid record, and
  // the same two taps go through the second time.
  servers.faults.next(withdrawalEndpoints.DeleteAllWithdrawal, { code: 500, tips: '暂时不能删除' })
  await app.tap('全部删除')
  await app.sees('团队工作量的提取明细也会一起删除') // which this list does not show
  await app.tap('确定')
  await eventually(() => expect(app.toasts.at(-1)).toBe('暂时不能删除'))
  expect(app.text()).toContain('提取成功')
  await app.tap('全部删除')
  await app.tap('确定')
  await app.sees('--暂无工作量提取记录--')
  expect(app.text()).not.toContain('全部删除')
})

it('shows what has become of a withdrawal when the counselor comes back to it', async () => {
  const app = await openApp(pool, { as: 'counselor' })
  await app.tap('处理中')
  await app.sees('处理进度')
  expect(app.text()).not.toContain('到账时间')
  // Nothing is tapped from here on, so the arrival time can appear only because the page looks
  // again by itself.
  wakeAt('2024-03-20T10:00:00')
  await app.sees('到账时间')
})

it('sends money that came back to the corrected account', async () => {
  const app = await openApp(pageUrl('/pages/doctor/withdraw/withdraw-record', { type: 3, cash: 12 }), {
    as: 'counselor',
  })
  await app.tap('查看详情')
  await app.sees('审核不通过原因：支付宝账号与姓名不符')
  await app.tap('保存并使用')
  expect(app.toasts.at(-1)).toBe('提现收款人手机号不能为空')
  await app.type('提现手机号', '13800000004')
  // The name is corrected on the server while the form is open and is never typed here. The
  // payment below must therefore join the server's new name with the phone number typed on the
  // page.
  Object.assign(accountsOf(counselor())[2] ?? {}, { Name: '林佳惠' })
  await app.tap('保存并使用')
  await eventually(() => expect(app.screen()).toBe('pages/index/index/index'))
  // Amounts are in cents and a withdrawal is negative, so -5000 finds the one of 50 yuan.
  expect(cashOf(counselor()).find(({ cents }) => cents === -5000)).toMatchObject({
    status: 1,
    account: { kind: 2, Name: '林佳惠', Mobile: '13800000004' },
  })
})

it('sends money that came back to the typed account where the old one was deleted', async () => {
  const app = await openApp(pageUrl('/pages/doctor/withdraw/withdraw-record', { type: 3, cash: 12 }), {
    as: 'counselor',
  })
  await app.tap('查看详情')
  await app.type('提现手机号', '13800000004')
  // Removes the same third account that the test before corrects. With no stored record left to
  // take the name from, the typed name and phone number have to be enough.
  accountsOf(counselor()).splice(2, 1)
  await app.type('姓名', '林佳惠')
  await app.tap('保存并使用')
  await eventually(() => expect(app.screen()).toBe('pages/index/index/index'))
  expect(cashOf(counselor()).find(({ cents }) => cents === -5000)).toMatchObject({
    status: 1,
    account: { kind: 2, Name: '林佳惠', Mobile: '13800000004' },
  })
})

async function openAccount() {
  const [account] = accountsOf(counselor())
  if (!account) throw new Error('The counselor has no account')
  const url = pageUrl('/pages/doctor/withdraw/withdraw-bank', { type: 1, bankInfo: account })
  // The account is returned along with the app because it is the server's own object: tests change
  // it behind the page's back and read from it what was saved.
  return { app: await openApp(url, { as: 'counselor' }), account }
}

it('pays to the card that was entered elsewhere while the phone number was corrected here', async () => {
  const { app, account } = await openAccount()
  await app.type('提现手机号', '13800000004')
  Object.assign(account, { BankAccountNumber: '6217001234567890122' })
  servers.faults.next(withdrawalEndpoints.UpdateAdminUserBank, { code: 500, tips: '系统繁忙' })
  await app.tap('保存并使用')
  await eventually(() => expect(app.toasts.at(-1)).toBe('系统繁忙'))
  // The card changes a second time, between the refused save and the next one. A retry that reused
  // what the first attempt had read would bring back the number ending in 0122.
  Object.assign(account, { BankAccountNumber: '6228481234567890128' })
  await app.tap('保存并使用')
  await eventually(() => expect(account.Mobile).toBe('13800000004'))
  expect(account.BankAccountNumber).toBe('6228481234567890128')
})

it('says that an account was deleted elsewhere', async () => {
  const { app } = await openAccount()
  accountsOf(counselor()).shift()
  await app.tap('保存并使用')
  await eventually(() => expect(app.toasts).toEqual(['内容已被删除，无法保存']))
})

it('does not take a list that has failed for an empty one', async () => {
  servers.faults.next(withdrawalEndpoints.GetWithdrawalList, { status: 500 })
  const app = await openApp(pageUrl('/pages/doctor/withdraw/withdraw-record', { type: 4 }), { as: 'counselor' })
  await app.sees('加载失败')
  // This link belongs to the empty list, as the last line shows, so it must not appear while it is
  // unknown whether there are records.
  expect(app.text()).not.toContain('预约直播患教>>')
  await app.tap('重试')
  await app.sees('预约直播患教>>')
})
