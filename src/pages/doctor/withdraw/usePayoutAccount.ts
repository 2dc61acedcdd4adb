import { computed, shallowRef } from 'vue'
import { type PayoutAccount, withdrawalEndpoints } from '@/api/withdrawal'
import { umaAppWorkloadEvent } from '@/common/analytics/eventTables'
import { onEvent } from '@/common/events'
import { asUser } from '@/common/loginUtil'
import { getStore } from '@/common/request'
import { useLoaded } from '@/mixin/useLoaded'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'

/** The account to which a withdrawal goes: the one that was picked, else the default one, else the first. */
export function usePayoutAccount() {
  const screen = useScreen()
  const picked = shallowRef<PayoutAccount>()
  const accounts = useLoaded(
    asUser(() => getStore(withdrawalEndpoints.GetAdminUserBank, { type: 'ALL' })),
    { isEmpty: () => false },
  )
  /** Undefined while the accounts are out of date: the right one may have changed. */
  const account = computed(() => {
    if (!accounts.isCurrent) return undefined
    const known = accounts.data ?? []
    return picked.value ?? known.find(({ IsDefault }) => IsDefault === 1) ?? known[0]
  })

  function loadAnew(): void {
    accounts.outdate()
    void accounts.reload()
  }

  onEvent('EVENT_SELECT_BANK', (account) => {
    if (!screen.hasOpenedTop()) return
    picked.value = account
    trigger(umaAppWorkloadEvent.event_select_bank, { BankAccountName: account.BankAccountName })
  })
  onEvent('EVENT_SAVE_USE_BANK', () => {
    picked.value = undefined // the saved one is the default now
    loadAnew()
  })
  onEvent('EVENT_BANK_CHANGE', ({ ID }) => {
    if (picked.value?.ID === ID) picked.value = undefined
    loadAnew()
  })

  return { accounts, account }
}
