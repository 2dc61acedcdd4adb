import { flushPromises } from '@vue/test-utils'
import { type App, createApp, watch } from 'vue'
import { afterEach, vi } from 'vitest'
import AppRoot from '@/App.vue'
import { closeSignalR } from '@/common/chatClient'
import { followAccount } from '@/common/followAccount'
import { getAccount, setItem, setToken } from '@/common/storage'
import * as toast from '@/common/toast'
import { pages } from '@/pages'
import { hideToast, notices } from '@/platform/dialogs'
import { type PlainUrl, restoreStack } from '@/platform/navigation'
import { overlays } from '@/platform/overlay'
import { onAppHide, onAppShow } from '@/platform/runtime'
import { setForeground, setUpScreens, topScreen } from '@/platform/screens'
import { screenFiles } from '@/screenFiles'
import { installServices } from '@/services'
import type { SampleAccountName } from '../server/world/sampleAccounts'
import { useLocalServers } from './localServers'

/**
 * How long an action waits. The first time that a screen opens in a run, its source has to be compiled, which takes long on
 * a busy machine.
 */
const patience = { timeout: 20_000, interval: 10 }
vi.setConfig({ testTimeout: 60_000 })

/** Waits until the check no longer throws, for as long as the actions of `openApp` wait. */
export const eventually = <Result>(check: () => Result | Promise<Result>): Promise<Result> =>
  vi.waitFor(check, patience)

/** The servers of the present test: `servers.faults.next(…)`, `servers.sentTo(…)`, `servers.world`. */
export const servers = useLocalServers()

followAccount()
onAppShow(() => setForeground(true))
onAppHide(() => setForeground(false))
let running: App | undefined

afterEach(() => {
  running?.unmount()
  running = undefined
  closeSignalR()
  notices.underWay.clear()
  toast.show() // drops the texts that wait for their turn
  hideToast()
  overlays.length = 0
  document.body.replaceChildren()
})

interface Phone {
  /** Who is logged in. */
  as?: SampleAccountName
  /** Whether the shop's gifts for new users open over the screens that offer them. Every phone shows them once. */
  withGifts?: boolean
}

/**
 * Starts the whole app on one screen, with the home tab below it, and gives what a user can do and see. Without `as` nobody
 * is logged in. Every action waits until it can be done:
 *
 *     const app = await openApp('/pages/login/login/login')
 *     await app.type('请输入手机号', '13800000002')
 *     await app.tap('登录')
 *     await app.sees('请输入验证码')
 */
export async function openApp(url: PlainUrl, { as, withGifts = false }: Phone = {}) {
  setItem('isNewComerPackageShow', !withGifts)
  if (as) servers.signIn(as)
  else setToken(servers.issueToken())

  running?.unmount()
  const toasts: string[] = []
  const app = (running = createApp(AppRoot))
  installServices(app)
  app.runWithContext(() =>
    watch(
      () => notices.toast,
      (text) => {
        if (text !== undefined) toasts.push(text)
      },
      { flush: 'sync' },
    ),
  )
  setUpScreens(pages, (route) => screenFiles[`./${route}.vue`], getAccount)
  restoreStack([url])
  app.mount(document.body.appendChild(document.createElement('div')))
  await vi.waitUntil(() => topScreen()?.mounted, patience)

  return {
    /** Every toast so far, the latest last. */
    toasts,
    /** The route of the top screen, without a leading "/". */
    screen: () => topScreen()?.route,
    /** Taps what has this text, or this label where it has no text. */
    async tap(name: string) {
      const target = await vi.waitFor(() => usable(named(name), name), patience)
      target.click()
      await flushPromises()
    },
    /** Types into the field with this label or placeholder, in place of what stands there. */
    async type(name: string, text: string) {
      const field = await vi.waitFor(() => usable(fields(name), name), patience)
      field.value = text
      field.dispatchEvent(new Event('input', { bubbles: true }))
      await flushPromises()
    },
    /** Waits until this text is on the screen or in the dialog over it. */
    async sees(text: string) {
      await vi.waitFor(() => {
        if (!seenText().includes(text)) throw new Error(`"${text}" is not seen, but: ${seenText()}`)
      }, patience)
    },
    /** All that can be read now. */
    text: seenText,
    /**
     * The texts of all elements with this selector that the user can see, such as the rows of a list:
     * `app.texts('.patient-card h3')`. Those of covered screens are left out.
     */
    texts: (selector: string) => seen(selector).map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim()),
  }
}

const controls =
  'button, a, label, summary, [role=button], [role=tab], [role=checkbox], [role=radio], [role=switch], [role=option]'
const hidden = '.screen--hidden, .screen-leave-active, [hidden], [style*="display: none"]'

/** The elements in front of the user: those of the top dialog, else of the screens that are drawn. */
function seen<Kind extends Element>(selector: string): Kind[] {
  const front = [...document.querySelectorAll('dialog[open]')].at(-1) ?? document.body
  return [...front.querySelectorAll<Kind>(selector)].filter((element) => !element.closest(hidden))
}

function seenText(): string {
  return seen('*')
    .flatMap(({ childNodes }) => [...childNodes])
    .filter((node) => node.nodeType === Node.TEXT_NODE)
    .map((node) => node.textContent?.trim())
    .filter(Boolean)
    .join(' ')
}

function named(name: string): HTMLElement[] {
  const has = (element: HTMLElement) =>
    [element.textContent.trim(), element.getAttribute('aria-label'), element.getAttribute('alt')].includes(name)
  // Controls come first, since a title may have the same text as the button below it. Then any element, the innermost first,
  // since a row that is no control has its text somewhere inside.
  return [...seen<HTMLElement>(controls).filter(has), ...seen<HTMLElement>('*').filter(has).reverse()]
}

function fields(name: string): (HTMLInputElement | HTMLTextAreaElement)[] {
  return seen<HTMLInputElement | HTMLTextAreaElement>('input, textarea').filter((field) =>
    [field.placeholder, field.getAttribute('aria-label'), ...labelsOf(field)].includes(name),
  )
}

/** In tests Vant gives all its fields the same id, so every label seems to belong to every field. Only a field's own labels count. */
function labelsOf(field: HTMLInputElement | HTMLTextAreaElement): string[] {
  const frame = field.closest('.van-field')
  return [...(field.labels ?? [])]
    .filter((label) => [null, frame].includes(label.closest('.van-field')))
    .map((label) => label.textContent.trim())
}

function usable<Kind extends Element>(found: Kind[], name: string): Kind {
  const element = found.find((candidate) => !candidate.closest('[inert], :disabled, [readonly], [aria-disabled=true]'))
  if (!element) throw new Error(`"${name}" ${found.length ? 'cannot be used' : 'is not there'}; seen: ${seenText()}`)
  return element
}
