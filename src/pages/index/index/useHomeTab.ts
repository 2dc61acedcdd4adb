import { getCurrentScope, nextTick, onMounted, onScopeDispose, ref, watch } from 'vue'
import { umaAppIndexEvent } from '@/common/analytics/eventTables'
import { onEvent } from '@/common/events'
import * as storage from '@/common/storage'
import { tabs } from '@/common/tabs'
import { usePullDown } from '@/components/common/list/usePullDown'
import { useRoleRefresh } from '@/mixin/afterLogin'
import { useLoadsBelow } from '@/mixin/useLoadsBelow'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { whenIdle } from '@/platform/idle'
import { showTabRedDot } from '@/platform/navigation'
import { onReady, onShow } from '@/platform/page'
import { pause } from '@/platform/pause'
import { networkType, onNetworkChange } from '@/platform/system'

const patienceMs = 1_000

const isDoctorNow = (): boolean => storage.isLogin() && storage.isDoctor()

/** For whom the home tab is drawn, and its loading: at once, then with each pull-down. */
export function useHomeTab() {
  const isLogin = ref(storage.isLogin())
  const isDoctor = ref(isDoctorNow())
  const refreshRole = useRoleRefresh(isDoctor)
  const isOffline = ref(false)
  /** Whether the other cards may be drawn. A patient's latest reading is drawn before them. */
  const hasStarted = ref(false)
  /** How often the cards have finished loading, with or without failures. */
  const cycle = ref(0)
  const cards = useLoadsBelow()
  const scope = getCurrentScope()
  const pull = usePullDown(() => follow(renew()))
  let letRestCome = (): void => {}
  const reading = new Promise<void>((resolve) => (letRestCome = resolve))

  /** Loads the cards again. If the user's role has changed, new cards are drawn, which load by themselves. */
  async function renew(): Promise<boolean> {
    const areNew = isDoctor.value !== isDoctorNow()
    isLogin.value = storage.isLogin()
    isDoctor.value = isDoctorNow()
    await nextTick() // every card has to hear of a logout first
    return areNew ? cards.ended() : cards.reload()
  }

  async function follow(loads: Promise<boolean>): Promise<boolean> {
    void healthCheck()
    void startRest(loads)
    const areLoaded = await loads
    cycle.value++
    return areLoaded
  }

  /** What nobody opens the app for waits until the reading is there, or for `patienceMs`. */
  async function startRest(loads: Promise<unknown>): Promise<void> {
    await Promise.race([reading, loads, pause(patienceMs)])
    if (!scope?.active) return
    refreshRole()
    await new Promise<void>(whenIdle)
    if (!scope.active) return
    loadAdvert(!hasStarted.value).catch(console.warn)
    hasStarted.value = true
  }

  /** Shows the advert of an earlier start, unless a notification or link has started the app. Fetches the next one. */
  async function loadAdvert(mayShow: boolean): Promise<void> {
    const [{ setIndexSplashScreen, updateSplashScreen }, { followMessages }] = await Promise.all([
      import('@/common/splash'),
      import('./messages'),
    ])
    if (!(await followMessages()) && mayShow) setIndexSplashScreen()
    await updateSplashScreen()
  }

  async function healthCheck(): Promise<void> {
    isOffline.value = (await networkType()) === 'none'
  }

  onScopeDispose(onNetworkChange(healthCheck))
  watch(isOffline, () => {
    if (!isOffline.value && cards.haveFailed()) pull.reload()
  })
  onEvent(['refreshIndexPage', 'LoginOut'], pull.reload)
  // Not `pull.reload`: its sign would push the readings down.
  onMounted(() => void follow(cards.ended()))
  onShow(() => {
    // A user who has left the login before its last step is logged in, though no event has told it.
    if (isLogin.value !== storage.isLogin()) pull.reload()
  })
  onReady(() => showTabRedDot(tabs.shop))
  trigger(umaAppIndexEvent.event_home)

  return { isLogin, isDoctor, isOffline, hasStarted, cycle, pull, letRestCome }
}
