import { computed, onScopeDispose, ref, watch } from 'vue'
import { isOwnPage } from '@/common/ownPages'
import { useScreen } from '@/platform/page'
import { openExternally } from '@/platform/runtime'
import { hasOwnWebView, showInOwnWebView, webPageUrl } from '@/platform/webPages'

/** The web page that the screen shows, and the pages that it asks to open next. */
export function useWebPage(first?: string) {
  const screen = useScreen()
  const address = ref(first)
  const status = ref<'loading' | 'failed' | 'ready'>(first ? 'loading' : 'ready')
  const url = computed(() => webPageUrl(address.value))
  const isStranger = computed(() => !!address.value && !!url.value && !isOwnPage(address.value))
  const closing = new AbortController()

  function load(next = address.value): void {
    address.value = next
    status.value = 'loading'
  }

  /** Reads what a page has posted: a record, or a list whose first record counts. */
  function answer(message: unknown): void {
    const [record] = [message].flat() as ({ action?: unknown; topage?: { url?: unknown } } | null | undefined)[]
    const next = record?.action === 'topage' ? record.topage?.url : undefined
    if (typeof next === 'string' && next && next !== address.value) load(next)
  }

  /** In the installed app, a page that is not the company's opens in a web view over this screen and closes with it. */
  async function showElsewhere(): Promise<void> {
    try {
      await showInOwnWebView(url.value?.href ?? '', closing.signal)
      screen.close()
    } catch {
      status.value = 'failed'
    }
  }

  watch(
    [isStranger, status],
    () => {
      if (isStranger.value && hasOwnWebView() && status.value === 'loading') void showElsewhere()
    },
    { immediate: true },
  )
  onScopeDispose(() => closing.abort())

  return {
    address,
    status,
    isStranger,
    /** The host of a page that is not the company's. A browser offers to open that in a new window. */
    stranger: computed(() => (isStranger.value && !hasOwnWebView() ? url.value?.host : undefined)),
    load,
    answer,
    openElsewhere: () => openExternally(url.value?.href ?? ''),
  }
}
