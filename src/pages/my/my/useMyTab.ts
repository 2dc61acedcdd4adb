import { computed, reactive, ref, watch } from 'vue'
import type { UserInfo } from '@/api/account'
import { umaAppMyEvent } from '@/common/analytics/eventTables'
import { getChannelIsHuawei } from '@/common/channel'
import { events, onEvent } from '@/common/events'
import { isDeclined } from '@/common/failure'
import { noValue } from '@/common/numberFormat'
import * as storage from '@/common/storage'
import { tabs } from '@/common/tabs'
import { usePullDown } from '@/components/common/list/usePullDown'
import { useRushList } from '@/components/pages/shop/rushList'
import { useRoleRefresh } from '@/mixin/afterLogin'
import type { Loaded } from '@/mixin/useLoaded'
import { askAgain } from '@/mixin/useSeenAgain'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { removeTabBadge, setTabBadge } from '@/platform/navigation'
import { onShow, useScreen } from '@/platform/page'
import { countGrid } from './countGrid'
import { useMyRecords } from './useMyRecords'

const communityCounters = [
  ['followAuthor', '获关注'],
  ['fan', '粉丝'],
  ['articlePraise', '获赞'],
  ['articleBrowse', '足迹'],
] as const
/** Keeps how many products the last flash sale had. */
const rushKey = 'my_rush'
const noUser: UserInfo = { name: '', headimg: '', integral: 0, usertag: [] }

/** What the 我的 tab knows of its user. A failed load leaves it as it was; a change of user clears it. */
export function useMyTab() {
  const isUserLogin = ref(storage.isLogin())
  const isDoctor = ref(isUserLogin.value && storage.isDoctor())
  const refreshRole = useRoleRefresh(isDoctor)
  const isHuawei = ref(true)
  const { items: rushList, isAwaited } = useRushList()
  /** After a sale last time, room is kept until the present one is known, so that the cards below do not move. */
  const hadRush = Number(storage.getItem(rushKey)) > 0
  const awaitsRush = computed(() => hadRush && isAwaited.value)
  /** Messages that came since the server last counted them. */
  const newChats = ref(0)
  const screen = useScreen()
  const { iconStates, shopIcons, communityCounts, canOpenActivity, ...records } = useMyRecords(isDoctor, screen)
  const { userInfo, consultantInfo, bpDeviceInfo, groupInfo, scoreExpire, myQuorvelPlusInfo, medalList } = records

  const oneGridList = computed(() =>
    isUserLogin.value
      ? countGrid(isDoctor.value ? 'counselor' : 'patient', iconStates.data, shopIcons.data, newChats.value)
      : countGrid('patient', [], [], newChats.value),
  )
  const bbsCardTitle = computed(() =>
    communityCounters.map(([key, name]) => ({
      key,
      name,
      value: communityCounts.data?.[key] ?? (isUserLogin.value ? noValue : 0),
    })),
  )
  const isCanOpenQuorvelPlus = computed(() => canOpenActivity.data ?? !isDoctor.value)
  const askedChannel = getChannelIsHuawei()
  const pull = usePullDown(load)

  /** Ends when the role's main records have loaded, or rejects when the first one fails. */
  async function load(): Promise<void> {
    isHuawei.value = await askedChannel
    isUserLogin.value = storage.isLogin()
    isDoctor.value = isUserLogin.value && storage.isDoctor()
    if (!isUserLogin.value) return
    refreshRole()
    const own = isDoctor.value ? [groupInfo] : [consultantInfo, bpDeviceInfo]
    const awaited = Promise.all([communityCounts, userInfo, iconStates, shopIcons, ...own].map(loaded))
    for (const record of [medalList, myQuorvelPlusInfo, scoreExpire]) void record.reload()
    await awaited
  }

  function loadAll(): void {
    load().catch(() => {}) // each card shows its own failure
  }

  /** Which face a card shows. Guests see "missing", which invites them to add something. */
  function faceOf(record: Pick<Loaded<unknown>, 'data' | 'status'>, content: unknown) {
    if (content) return 'ready'
    if (!isUserLogin.value || record.data !== undefined) return 'missing'
    return record.status === 'failed' ? 'failed' : 'loading'
  }

  watch(
    () => userInfo.data,
    (user) => events.emit('EVENT_USER_INFO_CHANGE', user ?? noUser),
  )
  watch(
    () => iconStates.answeredAt, // `data` may stay the same although the messages are others
    () => {
      newChats.value = 0
      const unread = iconStates.data?.find(({ key }) => key === 'notreadchat')
      if (unread) setNum(unread.count)
    },
  )

  watch(isAwaited, () => storage.setItem(rushKey, rushList.value.length))

  onEvent('refreshMyPage', loadAll)
  onEvent('GROUPINFO_UPDATE', () => void groupInfo.reload())
  onEvent('EVENT_WORKLOAD_CHANGE', () => void iconStates.reload())
  onEvent('OPEN_QUORVELPLUS_SUCCESS', () => void myQuorvelPlusInfo.reload())
  onEvent('receiveEvent', () => {
    newChats.value++
  })
  onEvent('chatRead', iconStates.outdate)
  onEvent('readingsCame', () => {
    if (screen.isOnTop()) void iconStates.reload() // else they load when the tab is shown
  })
  onShow(() => {
    // A user who has left the login before its last step is logged in, though no event has told it.
    if (isUserLogin.value !== storage.isLogin()) return loadAll()
    for (const record of [consultantInfo, bpDeviceInfo, groupInfo, medalList])
      if (record.status === 'failed' && !isDeclined(record.failure)) void askAgain(record)
  })

  loadAll()
  trigger(umaAppMyEvent.event_me)

  return reactive({
    screen,
    isUserLogin,
    isDoctor,
    isHuawei,
    pull,
    loadAll,
    faceOf,
    oneGridList,
    bbsCardTitle,
    rushList,
    awaitsRush,
    isCanOpenQuorvelPlus,
    ...records,
  })
}

export type MyTab = ReturnType<typeof useMyTab>

async function loaded(record: Pick<Loaded<unknown>, 'reload'>): Promise<void> {
  if (!(await record.reload())) await Promise.reject('加载失败')
}

/** The badge of the message tab. */
function setNum(count: number): void {
  if (count > 0) setTabBadge(tabs.message, String(count))
  else removeTabBadge(tabs.message)
}
