import { computed, ref } from 'vue'
import { freeOrderEndpoints } from '@/api/freeOrder'
import {
  type CounselorReviewDetail,
  type CounselorReviewState,
  isRefused,
  isUnderReview,
  registCounselor,
} from '@/api/registCounselor'
import { events } from '@/common/events'
import { checkLogin } from '@/common/loginUtil'
import { getStore, post } from '@/common/request'
import { getPhone, isBindPhone, isDoctor, isLogin } from '@/common/storage'
import { refreshToken } from '@/common/token'
import { afterLogin } from '@/mixin/afterLogin'
import { useScreen } from '@/platform/page'

const notice = { title: '提示', showCancel: false }

/** What became of an earlier application of the user, and the way into the app for a counselor. */
export function useCounselorReview(fill: (application: CounselorReviewDetail) => void) {
  const review = ref<CounselorReviewState>()
  const isLocked = ref(false)
  const mayHaveApplied = isLogin() && isBindPhone()
  /** Whether the user may type. Not before an earlier application has loaded, which would replace what they type. */
  const isReady = ref(!mayHaveApplied)
  const screen = useScreen()

  const refusal = computed(() => (review.value && isRefused(review.value) ? review.value : undefined))
  const hasApplied = computed(() => [1, 2, 3, 4, 5, 6].includes(review.value?.state ?? 0))

  function enterApp(): void {
    events.emit('CounselorFreeRefusedPopupClose', {})
    screen.open('/pages/index/index/index')
  }

  /** For a phone number that already belongs to a counselor: they only have to log in. */
  async function welcomeBack(): Promise<void> {
    if (await screen.showModal({ ...notice, content: '您已经是咨询师了，请开始使用' }))
      checkLogin({ success: () => (isDoctor() ? enterApp() : refreshToken({ success: enterAnew, fail: enterApp })) })
  }

  /** An application may have arrived although its answer was lost. Then the new token makes the user a counselor. */
  function enterAnew(): void {
    if (isDoctor()) void afterLogin()
    enterApp()
  }

  async function offerStart(state: CounselorReviewState): Promise<void> {
    const order = await getStore(freeOrderEndpoints.GetAdminUserFreeOrder).catch(() => null)
    if (Number(order?.ID) > 0) return
    const content = isUnderReview(state) ? `${state.msg}\n请开始使用`.trim() : '恭喜您！！ 审核成功，请开始使用'
    if (await screen.showModal({ ...notice, content })) enterApp()
  }

  async function refill(): Promise<void> {
    const [application] = await post(registCounselor.GetReviewDetail)
    if (application) fill(application)
  }

  async function ask(): Promise<void> {
    try {
      review.value = (await post(registCounselor.CertReviewProgress, { mobile: getPhone() })) ?? undefined
      if (!review.value || !hasApplied.value) return
      isLocked.value = !refusal.value
      if (isLocked.value) void offerStart(review.value)
      await refill()
    } catch (failure) {
      console.warn('An earlier application could not be loaded', failure) // the user has been told
    } finally {
      isReady.value = true
    }
  }

  if (mayHaveApplied) void ask()

  return { refusal, hasApplied, isLocked, isReady, enterApp, welcomeBack }
}
