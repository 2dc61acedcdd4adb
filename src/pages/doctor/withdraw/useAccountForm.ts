/*
 * Drives the form that adds, corrects or deletes a payout account of one kind. Saving checks the
 * fields first and then goes one of two ways: a known account is corrected through change, a new
 * one is entered by means of record. Both ways send what bodyOf makes of the form. Success is told
 * by events, on which the withdrawal form loads its accounts again, so they have to be emitted
 * before the screens close.
 */
import { computed } from 'vue'
import { type PayoutAccount, type PayoutAccountKind, withdrawalEndpoints } from '@/api/withdrawal'
import { umaAppDoctorEvent } from '@/common/analytics/eventTables'
import type { PayloadOf } from '@/common/endpoint'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { getStore, postStore } from '@/common/request'
import { useForm } from '@/components/common/form/useForm'
import { useAction } from '@/mixin/useAction'
import { useEarlierIds } from '@/mixin/useEarlierIds'
import { useEditedForm } from '@/mixin/useEditedRecord'
import { type NewRecord, useRecordChanges } from '@/mixin/useRecordChanges'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'
import { accountKinds } from './accountKinds'
import { showLongRefusal } from './longRefusal'

type Body = PayloadOf<typeof withdrawalEndpoints.AddAdminUserBank>

/**
 * A known account is spread over these blanks, so a field that it lacks altogether starts as an
 * empty text.
 */
const newAccount: PayoutAccount = { ID: 0, Name: '', BankAccountNumber: '', BankName: '', IDCard: '', Mobile: '' }

/** People type a card's number in groups, and on some keyboards in wide digits. */
const plain = (number: string): string => number.normalize('NFKC').replace(/\s/g, '')

/** The form of a payout account, new or known. The phone keeps no draft of it, since it says who the counselor is. */
export function useAccountForm(kind: PayoutAccountKind, known?: PayoutAccount) {
  const screen = useScreen()
  const accountsNow = () => getStore(withdrawalEndpoints.GetWithdrawalBankList, { bankType: kind })
  // Ids are compared as text, so 12 and '12' are the same account. Accounts of another kind are
  // not searched.
  const find = async ({ ID }: PayoutAccount) => (await accountsNow()).find((one) => String(one.ID) === String(ID))
  /** A returned payout can be corrected though its account was deleted since: then the form goes out as it is. */
  const latest = async (account: PayoutAccount): Promise<PayoutAccount | undefined> =>
    (await find(account)) ?? (known?.withdrawalId ? form : undefined)
  // A new account has no counterpart in the store yet, so latest is handed over for a known one
  // alone.
  const { form, save: saveChanges } = useEditedForm({ ...newAccount, ...known }, known && latest, {
    freeTexts: ['Name', 'BankName'],
  })
  const changes = useRecordChanges(() => events.emit('EVENT_SAVE_USE_BANK', {}))
  const idOf = ({ ID }: PayoutAccount) => ID
  // Serves record, which is used for adding. For a known account the list is therefore left empty
  // and the store is not asked.
  const earlier = useEarlierIds(async () => (known ? [] : (await accountsNow()).map(idOf)))

  const record: NewRecord<Body, PayoutAccount> = {
    send: (body) => postStore(withdrawalEndpoints.AddAdminUserBank, body),
    // The number in the body has been through plain, so '6228 4812' as typed is looked for as
    // '62284812'.
    find: async ({ bankAccountNumber }) =>
      (await accountsNow()).filter(({ BankAccountNumber }) => BankAccountNumber === bankAccountNumber),
    idOf,
    earlier,
    // Takes back an account that was added, by deleting it. No money moves here.
    withdraw: ({ ID }) => postStore(withdrawalEndpoints.DeleteWithdrawalBank, { withdrawalBankId: ID }),
    isSingle: true, // the store takes each number once
  }

  const { faults, check } = useForm({
    // The branch is asked for with bank cards alone; for the other kinds bodyOf sends the fixed
    // name of the kind.
    bankName: () => kind === 1 && !form.BankName.trim() && '银行支行不能为空',
    number: () => !form.BankAccountNumber.trim() && '卡号不能为空',
    name: () => !form.Name.trim() && '姓名不能为空',
    idCard: () => !form.IDCard.trim() && '身份证号不能为空',
    mobile: () => !form.Mobile?.trim() && '提现收款人手机号不能为空',
  })

  // Alipay and WeChat accounts go out under the name of their kind, whatever BankName holds. The
  // numbers lose their blanks and wide digits, the names just the blanks around them.
  const bodyOf = ({ BankAccountNumber, BankName, Name, IDCard, Mobile = '' }: PayoutAccount): Body => ({
    bankAccountNumber: plain(BankAccountNumber),
    bankName: accountKinds[kind].bankName || BankName.trim(),
    name: Name.trim(),
    idCard: plain(IDCard),
    mobile: plain(Mobile),
  })

  // If the account was opened from a returned payout, its withdrawalId goes along, so that the
  // correction names the payout as well as the account.
  function change(account: PayoutAccount): Promise<unknown> {
    if (kind === 1) trigger(umaAppDoctorEvent.bank_detail_updateCommon)
    if (kind === 2) trigger(umaAppDoctorEvent.alipay_detail_updateAliBank)
    const correction = { wbId: account.ID, withdrawalId: known?.withdrawalId, ...bodyOf(account) }
    return changes.change(() => postStore(withdrawalEndpoints.UpdateAdminUserBank, correction))
  }

  const [save, isSaving] = useAction(async () => {
    if (!check()) return
    try {
      if (known) await loading.show('修改中', saveChanges(change, { check }))
      else await loading.show('添加中', changes.enter(bodyOf(form), record))
    } catch (failure) {
      // Whether the refusal is shown or thrown again, the lines below are skipped: the form stays
      // open with what was typed, and nobody is told of a saved account.
      return showLongRefusal(screen, failure)
    }
    // The withdrawal form drops its earlier pick on this event and loads the accounts again, so
    // the saved one can take its place.
    events.emit('EVENT_SAVE_USE_BANK', {})
    screen.closeRoad(2) // closes the list below, too
  })

  // Nothing is sent before the user has agreed. Besides the request, changes.remove gets a way to
  // see whether the account is still in the store's list.
  const [remove, isRemoving] = useAction(async () => {
    const { name } = accountKinds[kind]
    if (!known) return
    const content = `确定删除这条${name}账号信息？`
    if (!(await screen.showModal({ title: '温馨提示', content, danger: true }))) return
    const { ID } = known
    await loading.show(
      '删除中',
      changes.remove(
        () => postStore(withdrawalEndpoints.DeleteWithdrawalBank, { withdrawalBankId: ID }),
        async () => !!(await find(known)),
      ),
    )
    // The id lets the withdrawal form keep its pick if another account was deleted. Unlike saving,
    // deleting closes one screen and so leads back to the list.
    events.emit('EVENT_BANK_CHANGE', { ID })
    screen.close()
  })

  return { form, faults, save, remove, isBusy: computed(() => isSaving.value || isRemoving.value) }
}
