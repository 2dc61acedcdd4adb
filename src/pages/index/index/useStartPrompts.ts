import { onScopeDispose, type Ref, ref, shallowRef, watch } from 'vue'
import { IsCountHospitalNotOpenAd } from '@/api/setting'
import { onEvent } from '@/common/events'
import { getShop } from '@/common/request'
import { isDoctor, isLogin } from '@/common/storage'
import type AdvertPopup from '@/components/common/popup/advertPopup.vue'
import { updateChatBadge } from '@/mixin/chatBadge'
import { usePackGift } from '@/mixin/PackGiftMixin'
import { useScreen } from '@/platform/page'
import { type Agreement, doStartDuties, openAgreement } from './startDuties'
import { counselorPrompt, type Prompt, rememberAdvert, standingPrompt, unseenAdvert } from './startPrompts'

type Step = () => Promise<Prompt | undefined>

/** Whoever only wants to see his latest reading has seen it by then. */
const readingMs = 1_500

/**
 * What the home tab asks and shows without being asked: after each of its cycles, one thing after the other in a fixed order,
 * and only while the user has the home tab before him.
 */
export function useStartPrompts(
  cycle: () => number,
  advertPopup: Readonly<Ref<InstanceType<typeof AdvertPopup> | null>>,
) {
  const agreement = shallowRef<Agreement>()
  const isSaleWanted = ref(false)
  /** Some hospitals want no advertising of the shop. */
  const mayAdvertise = ref(true)
  const gifts = usePackGift()
  const screen = useScreen()
  const steps = [agreementPrompt, counselorPrompt, standingPrompt, advertPrompt]
  /** What is not asked again in later cycles. */
  const settled = new Set<Step>()
  let reading: ReturnType<typeof setTimeout> | undefined
  /** Ends the wait for the user's answer. */
  let done = (): void => {}

  async function runPrompts(): Promise<void> {
    const mine = cycle()
    const isLatest = () => mine === cycle()
    const prompts = steps.filter((step) => !settled.has(step)).map((step) => ({ step, wanted: step().catch(log) }))
    const advertising = askAdvertising()

    for (const { step, wanted } of prompts) {
      const prompt = await wanted
      if (prompt) {
        const endTurn = await screen.takeTurn()
        if (isLatest()) await prompt(screen).catch(log)
        endTurn()
      }
      if (!isLatest()) return
      if (step === agreementPrompt || step === counselorPrompt) settled.add(step)
    }
    mayAdvertise.value = await advertising
    if (isLatest()) await offerGifts()
  }

  async function agreementPrompt(): Promise<Prompt | undefined> {
    const open = await openAgreement()
    return open && (() => untilDone(() => (agreement.value = open)))
  }

  function answerAgreement(agrees: boolean): void {
    agreement.value?.answer(agrees)
    agreement.value = undefined
    done()
  }

  async function advertPrompt(): Promise<Prompt | undefined> {
    const advert = await unseenAdvert()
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
      const { openAd } = await getShop(IsCountHospitalNotOpenAd, undefined, { hideLoading: false })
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

  onEvent('refreshIndexPage', () => settled.delete(counselorPrompt))
  onEvent('receiveEvent', () => void updateChatBadge())
  watch(
    cycle,
    (count) => {
      if (!count) return
      void updateChatBadge()
      clearTimeout(reading)
      reading = setTimeout(() => void runPrompts(), readingMs)
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(reading))
  doStartDuties()

  return { agreement, answerAgreement, advertGone: () => done(), mayAdvertise, isSaleWanted, gifts }
}

const log = (error: unknown): undefined => {
  console.log('start prompt', error)
}
