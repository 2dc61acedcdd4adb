/*
 * Connects the withdrawal endpoints of the counselors' server to accounts, cash, workload pools
 * and settlements. Amounts are held in cents and leave here in yuan, as numbers or as text
 * depending on the endpoint. Applying takes two requests: one checks the wish and sends a code,
 * the next checks again, uses the code and books the withdrawal. Workload withdrawals and cash
 * entries are separate stores that share the list endpoint.
 */
import {
  cashIncomeTypes,
  type IncomeOverview,
  type WithdrawalKind,
  withdrawalEndpoints,
  type WithdrawalSettings,
  withdrawStatus,
} from '@/api/withdrawal'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { smsCodesOf } from '../login/smsCodes'
import type { Counselor } from '../world/users'
import { sumOf } from '../workload/data'
import { accountsOf, addAccount, changeAccount, removeAccount } from './accounts'
import { balanceOf, cashOf, cashRecord } from './cash'
import { centsPerUnitOf, checkWithdrawal, limitsInYuan, poolOf, settledWorkOf, withdraw, withdrawalsOf } from './data'
import { recordOf, yuan } from './records'
import { ordersOfBatch, settlementsOf } from './settlements'

/**
 * Anything but 2 counts as kind 1, including a missing type, which turns into NaN.
 */
const kindOf = (text: number | string): WithdrawalKind => (Number(text) === 2 ? 2 : 1)
const ordersPerPage = 10

/** What counselors withdraw, and the accounts to which it goes. */
export default function withdrawal({ store: { counselors: store }, world }: LocalServers) {
  const codes = smsCodesOf(world)

  // The limits shown are the ones checkWithdrawal enforces, so the two cannot drift apart. The
  // answer is a list with a single element.
  store.onGet(withdrawalEndpoints.WithdrawalSet, (): [WithdrawalSettings] => [
    {
      MinWithdrawal: String(limitsInYuan.least),
      MaxWithdrawal: String(limitsInYuan.most),
      WithdrawalExplain:
        '1、请于每月1日至25日申请提取。\n2、申请后7个工作日内到账，仅支持银行卡。\n3、本月累计提取超过800元的部分，由平台代扣个人所得税。',
    },
  ])
  // 110 cents a unit is told as 1.1; for kind 2 a counselor who does not administer a team gets 0.
  store.onGet(withdrawalEndpoints.GetWithdrawRatio, ({ type }, counselor) => ({
    WorkloadPerMoney: centsPerUnitOf(counselor, kindOf(type)) / 100,
  }))
  store.onGet(withdrawalEndpoints.GetWorkload, ({ type }, counselor) => {
    const { workload, cents } = poolOf(counselor, kindOf(type))
    return { Workload: workload, Money: cents / 100 }
  })

  store.onGet(withdrawalEndpoints.SendMobileV2, ({ wbId, workload, type }, counselor) => {
    // Checking first means no code goes out for a withdrawal that would be refused anyway.
    checkWithdrawal(counselor, { kind: kindOf(type), workload: Number(workload), accountId: wbId })
    codes.send('withdrawal', counselor.phone)
  })
  // A trial run that books nothing. applyTotal is the total of the month with this withdrawal
  // included, not the amount of this one alone.
  store.onGet(withdrawalEndpoints.GetCurrTaxDeductionV2, ({ workload, bankId, type }, counselor) => {
    const wish = { kind: kindOf(type), workload: Number(workload), accountId: bankId }
    const { taxCents, totalCents } = checkWithdrawal(counselor, wish)
    return { currTaxDeduction: taxCents / 100, applyTotal: totalCents / 100 }
  })
  store.on(withdrawalEndpoints.AddWithdrawalWorkloadV2, ({ workload, bankId, type, code }, counselor) => {
    const wish = { kind: kindOf(type), workload: Number(workload), accountId: bankId }
    // An impossible wish is refused before the code is touched, so the counselor can correct it
    // and still use the same code.
    checkWithdrawal(counselor, wish)
    codes.use('withdrawal', counselor.phone, code)
    // The bank name and number are taken out of the record because the answer shows only the last
    // four digits.
    const { BankName, BankAccountNumber, ...record } = recordOf(withdraw(counselor, wish), world.now())
    // The record has ApplyTotal as -110.00, while the success page wants the plain 110.00.
    return {
      Workload: record.ApplyWorkload,
      WithdrawalAmount: String(record.ApplyTotal).replace('-', ''),
      TaxDeduction: record.TaxDeduction,
      BankName,
      BankAccountNumber: BankAccountNumber.slice(-4),
      WithdrawOrder: record.WithdrawOrder,
      ApplyTime: record.ApplyTime,
    }
  })

  store.onGet(withdrawalEndpoints.GetWithdrawalList, (asked, counselor) => {
    // With a type, the answer is the cash entries of that type, unpaged. Without one, it is a page
    // of workload withdrawals, by default the first ten of kind 1.
    const { type, withdrawType = 1, page = 1, pageSize = 10 } = asked as Readonly<Record<string, string | undefined>>
    if (type)
      return cashOf(counselor)
        .filter((entry) => entry.type === Number(type))
        .map(cashRecord)
    // Deleted withdrawals are left out here only; the pool and the tax still count them.
    const wanted = withdrawalsOf(counselor).filter(({ kind, isDeleted }) => !isDeleted && kind === kindOf(withdrawType))
    return pageOf(wanted, page, pageSize).map((one) => recordOf(one, world.now()))
  })
  // Without an id, all withdrawals of both kinds are marked. They are flagged and not removed,
  // because removing them would put their workload back into the pool.
  store.on(withdrawalEndpoints.DeleteAllWithdrawal, ({ withdrawalId }, counselor) => {
    for (const one of withdrawalsOf(counselor))
      if (!withdrawalId || String(one.id) === String(withdrawalId)) one.isDeleted = true
  })

  store.onGet(withdrawalEndpoints.GetAdminUserWorkload, (_, counselor): [IncomeOverview] => {
    // The names depend on the order of cashIncomeTypes, and the cast to three numbers keeps the
    // compiler from noticing if its length changes.
    const [action, live, team] = cashIncomeTypes.map((type) => balanceOf(counselor, type)) as [number, number, number]
    // Only the counselor's own pool goes into the total; what a team has earned is not included.
    const { cents } = poolOf(counselor, 1)
    return [
      {
        ALLCash: yuan(cents + action + live + team),
        Cash: yuan(cents),
        CashAction: yuan(action),
        CashLive: yuan(live),
        CashTeam: yuan(team),
        WorkloadTotal: sumOf(settledWorkOf(counselor)),
      },
    ]
  })

  store.onGet(withdrawalEndpoints.GetTransferWorkload, ({ classType }, counselor) =>
    settlementsOf(counselor, Number(classType)),
  )
  store.onGet(withdrawalEndpoints.GetTransferOrderWorkload, ({ batchNo, page }, counselor) =>
    pageOf(ordersOfBatch(counselor, batchNo), page, ordersPerPage),
  )

  // Translates the field names of the request into those of an account, for adding and changing
  // alike.
  const toldBy = (body: {
    bankAccountNumber: string
    bankName: string
    name: string
    idCard: string
    mobile: string
  }) => ({
    BankAccountNumber: body.bankAccountNumber,
    BankName: body.bankName,
    Name: body.name,
    IDCard: body.idCard,
    Mobile: body.mobile,
  })
  // Narrows the live list to one kind; the accounts in the result are still the stored objects.
  const ofKind = (counselor: Counselor, wanted: number) => accountsOf(counselor).filter(({ kind }) => kind === wanted)

  // Workload is paid to bank cards only.
  store.onGet(withdrawalEndpoints.GetAdminUserBank, (_, counselor) => ofKind(counselor, 1))
  store.onGet(withdrawalEndpoints.GetWithdrawalBankList, ({ bankType }, counselor) =>
    ofKind(counselor, Number(bankType)),
  )
  store.on(withdrawalEndpoints.AddAdminUserBank, (body, counselor) => addAccount(counselor, toldBy(body)))
  // Serves two cases: editing an account, and correcting the one to which a cash withdrawal failed
  // to go. Without a matching withdrawalId only the account changes.
  store.on(withdrawalEndpoints.UpdateAdminUserBank, ({ wbId, withdrawalId, ...body }, counselor) => {
    const entry = cashOf(counselor).find(({ id }) => String(id) === String(withdrawalId))
    // A returned entry takes nothing from the cash balance. Setting it to applied counts it again,
    // so the sample withdrawal of 50 yuan lowers a balance of 98 to 48. That happens only after
    // the new details have been accepted.
    const isReturned = entry?.status === withdrawStatus.returned
    // The account may have been removed since the money came back. It is then added anew, where
    // changeAccount would refuse the unknown id.
    const isGone = !accountsOf(counselor).some(({ ID }) => String(ID) === String(wbId))
    const account =
      isReturned && isGone ? addAccount(counselor, toldBy(body)) : changeAccount(counselor, wbId, toldBy(body))
    // Money that came back goes to the corrected account.
    if (isReturned) Object.assign(entry, { account, status: withdrawStatus.applied, remark: '' })
  })
  store.on(withdrawalEndpoints.DeleteWithdrawalBank, ({ withdrawalBankId }, counselor) =>
    removeAccount(counselor, withdrawalBankId),
  )
}
