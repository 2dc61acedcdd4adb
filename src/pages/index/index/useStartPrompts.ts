import { onScopeDispose, type Ref, ref, shallowRef, watch } from 'vue'
import { homeEndpoints } from '@/api/home'
import { onEvent } from '@/common/events'
import { getShop } from '@/common/request'
import { getAccount, isDoctor, isLogin } from '@/common/storage'
import type AdvertPopup from '@/components/common/popup/advertPopup.vue'
import { rememberAdvert, unseenAdvert } from '@/components/common/popup/dailyAdvert'
import { renewChatBadge } from '@/mixin/chatBadge'
import { usePackGift } from '@/mixin/PackGiftMixin'
import { useScreen } from '@/platform/page'
import { type Agreement, doStartDuties, openAgreement } from './startDuties'
import { counselorPrompt, type Prompt, standingPrompt } from './startPrompts'

/** Long enough for users who only want to see their latest reading. */
const readingMs = 1_500

/**
 * What the home tab asks and shows by itself. It does so each time the cards have loaded, one thing at a time in a
 * fixed order, and only while the home tab is on top.
 */
export function useStartPrompts(
  cycle: () => number,
  advertPopup: Readonly<Ref<InstanceType<typeof AdvertPopup> | null>>,
) {
  const agreement = shallowRef<Agreement>()
  const isSaleWanted = ref(false)
  /** Some hospitals want no advertising of the shop. */
  const mayAdvertise = ref(true)
  /** The latest cycle whose cards the user has had time to read. Other requests wait for that. */
  const seenCycle = ref(0)
  const gifts = usePackGift()
  const screen = useScreen()
  /** Whether the user was asked to choose a counselor since the start or the last login. Once is enough. */
  let isCounselorSettled = false
  let reading: ReturnType<typeof setTimeout> | undefined
  /** Ends the wait for the user's answer. */
  let done = (): void => {}

  async function runPrompts(): Promise<void> {
    const mine = cycle()
    const account = getAccount()
    if (!seenCycle.value) doStartDuties()
    seenCycle.value = mine
    const isLatest = () => mine === cycle() && account === getAccount()
    const advertising = askAdvertising().then((answer) => {
      if (isLatest()) mayAdvertise.value = answer
    })

    await agreed
    // Each question is prepared only when its turn comes: the user may have settled it elsewhere meanwhile.
    for (const question of [counselorPromptOnce, standingPrompt, advertPrompt]) {
      await inTurn(async () => {
        const prompt = isLatest() && (await question())
        if (prompt && isLatest()) await prompt(screen)
      })
      if (!isLatest()) return
    }
    await advertising
    if (isLatest()) await offerGifts()
  }

  async function counselorPromptOnce(): Promise<Prompt | undefined> {
    if (isCounselorSettled) return undefined
    const prompt = await counselorPrompt()
    return async (before) => {
      isCounselorSettled = true
      await prompt?.(before)
    }
  }

  async function inTurn(show: () => unknown): Promise<void> {
    const endTurn = await screen.takeTurn()
    try {
      await show()
    } catch (error) {
      log(error)
    }
    endTurn()
  }

  async function askAgreement(): Promise<void> {
    const open = await openAgreement()
    if (open) await inTurn(() => untilDone(() => (agreement.value = open)))
  }

  function answerAgreement(agrees: boolean): void {
    agreement.value?.answer(agrees)
    agreement.value = undefined
    done()
  }

  async function advertPrompt(): Promise<Prompt | undefined> {
    const advert = await unseenAdvert('index_new.html')
    if (!advert) return undefined
    return async () => {
      const gone = untilDone()
      if (!(await advertPopup.value?.setDataAndShow(advert))) return
      rememberAdvert(advert)
      await gone
    }
  }

  function untilDone(begin?: () => unknown): Promise<void> {
    return new Promise((resolve) => {
      done = resolve
      begin?.()
    })
  }

  async function askAdvertising(): Promise<boolean> {
    try {
      const { openAd } = await getShop(homeEndpoints.IsCountHospitalNotOpenAd, undefined, { quiet: true })
      return [false, 0, '0', ''].includes(openAd as string)
    } catch (error) {
      log(error)
      return mayAdvertise.value
    }
  }

  /** The gift pack of a new user, else the flash sale. */
  async function offerGifts(): Promise<void> {
    const isGiftShown = await gifts.getPackGiftData()
    isSaleWanted.value = !isGiftShown && !(isLogin() && isDoctor())
  }

  onEvent('refreshIndexPage', () => {
    isCounselorSettled = false
  })
  watch(
    cycle,
    (count) => {
      if (!count) return
      void renewChatBadge()
      clearTimeout(reading)
      reading = setTimeout(() => void runPrompts(), readingMs)
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(reading))
  /** All other dialogs wait for the agreement, even if its text loads slowly. */
  const agreed = askAgreement().catch(log)

  return { seenCycle, agreement, answerAgreement, advertGone: () => done(), mayAdvertise, isSaleWanted, gifts }
}

const log = (error: unknown): undefined => {
  console.log('start prompt', error)
}
