import { ref, shallowRef } from 'vue'
import { isRow, textOf } from '@/api/answers'
import type { AdvertDialog } from '@/api/home'
import * as loading from '@/common/loading'
import { parseServerAction, runServerAction } from '@/common/serverAction'
import { sendHttp } from '@/platform/http'
import { useScreen } from '@/platform/page'

interface AdvertText {
  title: string
  /** Formatted text. */
  message: string
  /** The button that closes the advert, and the one that follows it. */
  btnArray: readonly string[]
}
const noText: AdvertText = { title: '提示', message: '', btnArray: ['取消', '确定'] }

/** Long enough for the screen that the action opens to cover the advert. */
const hideDelayMs = 500

/**
 * What an advert of the server shows, and what a tap on it does. `onHide` runs once the advert is closed, by whatever
 * way.
 */
export function useAdvert(onHide: () => void) {
  const isShow = ref(false)
  /** The picture that is loading. The advert waits for it, since without it there would be only a dark screen. */
  const awaited = shallowRef<{ source: string; end(isThere: boolean): void }>()
  const advertData = shallowRef<AdvertDialog>()
  const text = shallowRef(noText)
  const screen = useScreen()
  let isActing = false

  /** Ends with whether the advert is shown. */
  async function setDataAndShow(advert: AdvertDialog): Promise<boolean> {
    const isThere = await prepare(advert)
    if (isThere) show()
    return isThere
  }

  /** Fetches what the advert shows. Ends with whether it can be shown. */
  async function prepare(advert: AdvertDialog): Promise<boolean> {
    advertData.value = advert
    const isThere = advert.DialogType === 'text' ? await textComes(advert) : await pictureComes(advert)
    return isThere && advertData.value === advert
  }

  async function textComes(advert: AdvertDialog): Promise<boolean> {
    const file = await readFile(`${advert.Source}?v=${Math.random()}`)
    if (!isRow(file) || advertData.value !== advert) return false
    text.value = {
      title: textOf(file.title) || noText.title,
      message: textOf(file.message),
      btnArray: noText.btnArray.map((name, place) => textOf((file.btnArray as unknown[] | null)?.[place]) || name),
    }
    return true
  }

  async function pictureComes({ DialogType, Source: source }: AdvertDialog): Promise<boolean> {
    if (DialogType !== 'img') return false
    awaited.value?.end(false)
    return new Promise((resolve) => {
      awaited.value = {
        source,
        end(isThere) {
          awaited.value = undefined
          resolve(isThere)
        },
      }
    })
  }

  function show(): void {
    isShow.value = true
  }

  function hide(): void {
    if (!isShow.value) return
    isShow.value = false
    onHide()
  }

  /** Carries out the action that the server has written for this advert. */
  async function act(): Promise<void> {
    const advert = advertData.value
    if (isActing || !advert?.DialogScript) return
    isActing = true
    const file = await readFile(advert.DialogScript)
    isActing = false
    if (file === undefined || !isShow.value || advertData.value !== advert || !screen.isOnTop()) return
    const script = typeof file === 'string' ? file : JSON.stringify(file)
    runServerAction(script)
    if (!parseServerAction(script)) return
    setTimeout(() => {
      if (advertData.value === advert) hide()
    }, hideDelayMs)
  }

  return { isShow, awaited, advertData, text, setDataAndShow, prepare, show, hide, act }
}

async function readFile(url: string): Promise<unknown> {
  try {
    const { statusCode, data } = await loading.show('加载中', sendHttp({ url }))
    return statusCode === 200 ? data : undefined
  } catch (error) {
    console.log('advert', error)
    return undefined
  }
}
