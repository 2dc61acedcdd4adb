/*
 * Plays the withdrawal form in the running app against test servers whose next answer can be
 * delayed, lost or refused. Many cases leave a withdrawal without an answer and then try to go on.
 * They compare the number of records in the store before and after, since the screen alone would
 * not reveal a second booking. The rest cover the checks of the form, the choice and upkeep of
 * payout accounts, and the warning at the end of the month.
 */
import { expect, it, vi } from 'vitest'
import { withdrawalEndpoints } from '@/api/withdrawal'
import { doubtsOf } from '@/common/doubts'
import { loginOut } from '@/common/loginUtil'
import { openPage, pageUrl, pressBack } from '@/platform/navigation'
import { accountsOf } from '../../../../server/withdrawal/accounts'
import { poolOf, withdraw, withdrawalsOf } from '../../../../server/withdrawal/data'
import { sampleCode } from '../../../../server/world/sampleAccounts'
import { eventually, openApp, servers } from '../../../../testing/app'
import { hear } from '../../../../testing/heard'

/**
 * Gathers the events of this name, so that a case can tell how often the lists were told to
 * reload.
 */
const heard = hear('EVENT_WORKLOAD_CHANGE')
const route = '/pages/doctor/withdraw/withdraw-apply'
const { AddWithdrawalWorkloadV2, GetCurrTaxDeductionV2, GetWithdrawRatio, GetWithdrawalList } = withdrawalEndpoints

const counselor = () => servers.world.users.sample('counselor')
/**
 * Reads the store's records at each call, so a count taken before and one taken after can differ.
 */
const booked = () => withdrawalsOf(counselor())
/**
 * The 1200.5 is the most that can be withdrawn in this form; the case with 1201 below relies on
 * it.
 */
const openForm = () => openApp(pageUrl(route, { workload: 1200.5 }), { as: 'counselor' })
type App = Awaited<ReturnType<typeof openForm>>

/**
 * Comes to the form by way of the pool, so that pressing back leaves the form while the app goes
 * on, and the form can be opened a second time.
 */
async function openPool(): Promise<App> {
  const app = await openApp('/pages/doctor/withdraw/withdraw-workload', { as: 'counselor' })
  await app.sees('1工作量 = 1.1元')
  await app.tap('立即提取')
  return app
}

/**
 * Goes as far as the quote and books nothing. The two labels are easily confused: 确认提取 asks for
 * the quote, 确定提取 then sends it.
 */
async function confirm(app: App, workload: string, code = sampleCode): Promise<void> {
  await app.type('提取工作量：', workload)
  // The button is not there under this text at all times, so it is tapped just where the screen
  // shows it.
  if (app.text().includes('发送验证码')) await app.tap('发送验证码')
  await app.type('请输入验证码', code)
  await app.tap('确认提取')
}

// For the counselor's own workload, 100 units at 1.1 yuan make the 110.00. The second row shows
// that the kind from the address reaches both the amount and the record.
it.each([
  [undefined, 1, '110.00'],
  ['groupWithdraw', 2, '80.00'],
] as const)('books once what was confirmed (%s), and leads back past the form', async (withdrawType, kind, amount) => {
  const before = booked().length
  const app = await openApp(pageUrl(route, { workload: 1200.5, withdrawType }), { as: 'counselor' })
  await confirm(app, '100')
  await app.sees(`预计到账金额：${amount}元`)
  // The quote is on the screen, but the store must not have booked anything yet.
  expect(booked()).toHaveLength(before)
  await app.tap('确定提取')
  await app.sees('提现申请已提交')
  expect(booked()).toHaveLength(before + 1)
  // The newest record comes first.
  expect(booked()[0]).toMatchObject({ workload: 100, kind, account: { IsDefault: 1 } })
  expect(heard).toEqual(['EVENT_WORKLOAD_CHANGE'])
  pressBack()
  // The receipt has replaced the form, so going back cannot reach a form that was already sent.
  expect(app.screen()).toBe('pages/index/index/index')
})

// The second form finds the doubt that the first one left. Its lookup waits for the request still
// under way and takes the receipt from that answer.
it('knows of a withdrawal whose answer comes after its screen was left', async () => {
  const before = booked().length
  const app = await openPool()
  await confirm(app, '100')
  servers.faults.next(AddWithdrawalWorkloadV2, { delayMs: 200 })
  await app.tap('确定提取')
  pressBack()
  await app.tap('立即提取')
  await app.tap('查询结果')
  await app.sees('110.00')
  expect(app.screen()).toBe('pages/doctor/withdraw/withdraw-succeed')
  expect(booked()).toHaveLength(before + 1)
})

// Differs from the case before in that the answer comes in while the second form is already open.
// The doubt is then gone from the phone's memory, but this form still tells of it and must show
// that receipt first.
it('shows what was booked before anything else, though its answer has reached the screen that was left', async () => {
  const before = booked().length
  const app = await openPool()
  await confirm(app, '100')
  servers.faults.next(AddWithdrawalWorkloadV2, { delayMs: 200 })
  await app.tap('确定提取')
  pressBack()
  await app.tap('立即提取')
  await app.sees('上一次提取申请还没有结果')
  // The toast proves that the first screen has had its answer, which is the state this case is
  // about.
  await eventually(() => expect(app.toasts).toContain('提现申请已提交'))
  await app.type('提取工作量：', '50')
  // Asking for a code for 50 units must lead to the receipt of the 100 units instead.
  await app.tap('发送验证码')
  await app.sees('110.00')
  expect(app.screen()).toBe('pages/doctor/withdraw/withdraw-succeed')
  expect(booked()).toHaveLength(before + 1)
})

// While another page lies on top, the form may not be replaced. It waits for its turn, and a toast
// tells of the success meanwhile.
it('brings nobody back to a form that was sent while a message had led them elsewhere', async () => {
  const app = await openForm()
  await confirm(app, '100')
  servers.faults.next(AddWithdrawalWorkloadV2, { delayMs: 100 })
  await app.tap('确定提取')
  await openPage('/pages/doctor/web-client-introduce/web-client-introduce')
  await eventually(() => expect(app.toasts).toContain('提现申请已提交'))
  pressBack()
  await eventually(() => expect(app.screen()).toBe('pages/doctor/withdraw/withdraw-succeed'))
})

// A lost answer means that the store has booked and the app does not know it. The doubt has to
// outlast the logout and the new start, and it counts for any workload typed afterwards.
it('books nothing twice where the answer was lost, whatever is typed then and also after a new login', async () => {
  const before = booked().length
  const app = await openForm()
  await confirm(app, '100')
  servers.faults.next(AddWithdrawalWorkloadV2, { answerLost: true })
  await app.tap('确定提取')
  await app.sees('上一次提取申请还没有结果')
  expect(booked()).toHaveLength(before + 1)
  loginOut()

  const restarted = await openForm()
  await restarted.sees('上一次提取申请还没有结果')
  await restarted.type('提取工作量：', '50')
  // Here the lookup fails as well. That settles nothing, so the form stays and no code is sent;
  // the next tap asks again and finds the record.
  servers.faults.next(GetWithdrawalList, { status: 500 })
  await restarted.tap('发送验证码')
  expect(restarted.screen()).toBe(route.slice(1))
  await restarted.tap('发送验证码')
  await restarted.sees('提现申请已提交')
  await restarted.sees('110.00')
  expect(booked()).toHaveLength(before + 1)
})

it('does not take the receipt of an earlier withdrawal for the one whose answer another tab has lost', async () => {
  const tab = await openForm()
  await confirm(tab, '100')
  await tab.tap('确定提取')
  await tab.sees('提现申请已提交')
  // Put straight into the remembered doubts, as another tab would leave it. The answer of the 100
  // units is still held in this tab but belongs to another request, so it must not settle the 50.
  doubtsOf<Record<string, unknown>>('withdrawal').keep({ workload: '50', type: 1, alike: [] })
  const later = await openForm()
  await later.tap('查询结果')
  await eventually(() => expect(later.toasts.at(-1)).toBe('没有查到上次的申请，可以重新提取'))
})

// Deleting looks for withdrawals in doubt first. Were the record gone before that, no lookup could
// find it any more and the next form would still tell of a doubt.
it('still knows of a withdrawal in doubt after its record was deleted', async () => {
  const before = booked().length
  const app = await openPool()
  await confirm(app, '100')
  servers.faults.next(AddWithdrawalWorkloadV2, { answerLost: true })
  await app.tap('确定提取')
  await app.sees('上一次提取申请还没有结果')
  pressBack()
  await app.sees('待处理')
  await app.tap('全部删除')
  await app.tap('确定')
  await app.sees('--暂无工作量提取记录--')
  await app.tap('立即提取')
  await app.sees('全部提取')
  expect(app.text()).not.toContain('上一次提取申请还没有结果') // before deleting, the app has found out that it was booked
  expect(booked()).toHaveLength(before + 1)
})

// The request never arrives, and the first lookup finds nothing. Then the same withdrawal turns up
// in the store, as if it had been booked late, and the last tap has to find it instead of sending
// another.
it('does not send again what a slow store books after it was asked in vain', async () => {
  const app = await openForm()
  await confirm(app, '100')
  servers.faults.next(AddWithdrawalWorkloadV2, { offline: true })
  await app.tap('确定提取')
  await app.tap('查询结果')
  await eventually(() => expect(app.toasts.at(-1)).toBe('没有查到上次的申请，可以重新提取'))
  await app.tap('确认提取')
  await app.sees('确定提取')
  const [account] = accountsOf(counselor())
  // Stands for the late booking. Its id is not among those known when the first request was
  // confirmed, so the lookup takes it for that withdrawal.
  withdraw(counselor(), { kind: 1, workload: 100, accountId: account?.ID ?? 0 })
  // Counted after the late booking, so the number must stay the same from here on.
  const before = booked().length
  await app.tap('确定提取')
  await app.sees('提现申请已提交')
  expect(booked()).toHaveLength(before)
})

// The code is wrong, so the store refuses, and the toast must appear although the form is closed.
it('tells of a refusal also who has left the screen, and offers what is left in the pool', async () => {
  const app = await openPool()
  await confirm(app, '100', '999999')
  servers.faults.next(AddWithdrawalWorkloadV2, { delayMs: 100 })
  await app.tap('确定提取')
  pressBack()
  await eventually(() => expect(app.toasts.at(-1)).toBe('验证码错误'))
  const left = poolOf(counselor(), 1).workload
  // Withdraws behind the app's back, so the balance on the pool screen is out of date. Opening the
  // form loads it anew: had 500 units been left, 全部提取 would offer 400, worth 440.00.
  withdraw(counselor(), { kind: 1, workload: 100, accountId: accountsOf(counselor())[0]?.ID ?? 0 })
  await app.tap('立即提取')
  await app.tap('全部提取')
  await app.sees(`￥${((left - 100) * 1.1).toFixed(2)}`)
})

// Counterpart of the late booking: nothing ever turns up, so the second attempt must go through,
// and exactly one record is added.
it('lets a withdrawal be sent again that has never reached the store', async () => {
  const before = booked().length
  const app = await openForm()
  await confirm(app, '100')
  servers.faults.next(AddWithdrawalWorkloadV2, { offline: true })
  await app.tap('确定提取')
  await app.tap('查询结果')
  await eventually(() => expect(app.toasts.at(-1)).toBe('没有查到上次的申请，可以重新提取'))
  await app.tap('确认提取')
  await app.tap('确定提取')
  await app.sees('提现申请已提交')
  expect(booked()).toHaveLength(before + 1)
})

it('takes the whole part of what is typed digit by digit', async () => {
  const app = await openForm()
  await app.type('提取工作量：', '12.')
  expect(app.toasts.at(-1)).toBe('工作量没有小数')
  await app.type('提取工作量：', '12.7')
  // The fraction is cut off and not rounded: 12 units at 1.1 make 13.20.
  await app.sees('￥13.20')
})

// Each row gets past the rules of the rows before it: 1201 exceeds the 1200.5 at hand, 9 units are
// worth 9.90 and miss the least of 10, and 100 units pass, which leaves the missing code.
it.each([
  ['', '请填写要提取的工作量'],
  ['1201', '提取工作量不能大于最多可提取工作量'],
  ['9', '单次提取金额最少10元'],
  ['100', '请填写手机验证码'],
])('refuses "%s": %s', async (workload, why) => {
  const app = await openForm()
  await app.type('提取工作量：', workload)
  await app.tap('确认提取')
  expect(app.toasts.at(-1)).toBe(why)
})

it('permits no withdrawal while it does not know what workload is worth', async () => {
  servers.faults.next(GetWithdrawRatio, { status: 500 })
  const app = await openForm()
  await app.tap('重试')
  await app.sees('当前兑换比例1工作量=1.1元')
  // Now the ratio is known on the screen, but loading it anew for the quote fails. The old one
  // must not be used, so no quote appears.
  servers.faults.next(GetWithdrawRatio, { status: 500 })
  await confirm(app, '100')
  await eventually(() => expect(app.toasts.at(-1)).toBe('网络连接不稳定，请检查您的网络设置'))
  expect(app.text()).not.toContain('确定提取')
})

it('withdraws also where the store leaves out what only explains or limits', async () => {
  // An empty list of settings means that no limit applies.
  servers.store.counselors.onGet(withdrawalEndpoints.WithdrawalSet, () => [] as never)
  // The tax comes as text and without the month's total. The subtraction still works, 110 less 32
  // being 78.00, and the explanation of the tax is left out.
  servers.store.counselors.onGet(GetCurrTaxDeductionV2, () => ({ currTaxDeduction: '32' }) as never)
  const app = await openForm()
  servers.store.counselors.on(AddWithdrawalWorkloadV2, () => '' as never)
  await confirm(app, '100')
  await app.sees('78.00')
  await app.tap('确定提取')
  await app.sees('提现申请已提交')
  // The store's answer tells none of this, so the receipt has to take it from the quote that was
  // confirmed.
  for (const confirmed of ['100工作量', '110.00', '-32', '尾号0128', '2024-03-05 10:00'])
    expect(app.text()).toContain(confirmed)
})

it('pays to the account that was picked, until it is deleted', async () => {
  const app = await openForm()
  await app.sees('尾号：0128')
  await app.tap('到账方式：')
  await app.tap('（**** 0122）')
  await app.sees('尾号：0122')

  // Deletes an account other than the picked one. The event carries a different id, so the pick
  // must survive.
  await app.tap('到账方式：')
  await app.sees('样本银行')
  await app.tap('修改')
  await app.sees('修改银行卡')
  await app.tap('删除')
  await app.tap('确定')
  await eventually(() => expect(app.text()).not.toContain('榕江银行'))
  pressBack()
  await app.sees('尾号：0122')

  // This time the picked account itself goes, and the form may not hold on to it.
  await app.tap('到账方式：')
  await app.tap('修改')
  await app.tap('删除')
  await app.tap('确定')
  await app.sees('--没有可提现的银行卡--')
  pressBack()
  await app.sees('添加银行卡')
})

it('pays to an account as soon as it is saved, and adds it once though the answer was lost', async () => {
  const app = await openForm()
  await app.tap('到账方式：')
  await app.tap('添加银行卡')
  // Returns the latest toast, so each step can name the field that is still missing.
  const save = async () => {
    await app.tap('保存并使用')
    return app.toasts.at(-1)
  }
  expect(await save()).toBe('银行支行不能为空')
  await app.type('银行支行名称', '样本银行深圳支行')
  expect(await save()).toBe('卡号不能为空')
  // Typed in groups, the last four characters would be a blank and 128. The 0128 expected below
  // appears once the blanks are removed.
  await app.type('银行卡号', '6228 4812 3456 7890 128')
  expect(await save()).toBe('姓名不能为空')
  await app.type('姓名', '林佳慧')
  expect(await save()).toBe('身份证号不能为空')
  // Not empty, so the form lets it pass; the refusal comes from the store as a message that stays
  // until it is closed.
  await app.type('身份证号', '123')
  expect(await save()).toBe('提现收款人手机号不能为空')
  await app.type('提现手机号', '13800000004')
  await save()
  await app.tap('确定') // closes the message about the identity card
  await app.type('身份证号', '110101198206180029')
  // The account is added, but the form does not learn of it. Saving again has to find it by its
  // number, so the count stays at 4.
  servers.faults.next(withdrawalEndpoints.AddAdminUserBank, { answerLost: true })
  await save()
  await eventually(() => expect(accountsOf(counselor())).toHaveLength(4))
  await save()
  await app.sees('样本银行深圳支行')
  await app.sees('尾号：0128')
  expect(accountsOf(counselor())).toHaveLength(4)
  // Saving closes the form and the list beneath it, which leads straight back to the withdrawal.
  expect(app.screen()).toBe(route.slice(1))
})

it('says that cash cannot be withdrawn there, and who helps', async () => {
  const app = await openApp(pageUrl(route, { type: 4, amount: 88 }), { as: 'counselor' })
  await app.sees('现金收益不能在这里提现')
  await app.sees('联系客服')
})

it('warns at the end of the month, and goes on if the counselor wants to', async () => {
  // A Saturday. The month ends on Sunday the 31st, so its last week starts on Monday the 25th and
  // the limit is noon on Friday the 29th, which has passed.
  vi.setSystemTime(new Date('2024-03-30T09:00:00'))
  const app = await openForm()
  await app.tap('继续提取')
  await app.sees('全部提取')
  const other = await openForm()
  await other.tap('取消提取')
  expect(other.screen()).toBe('pages/index/index/index')
})
