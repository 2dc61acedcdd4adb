import { ref } from 'vue'
import { isRow, textOf } from '@/api/answers'
import { onEvent } from '@/common/events'
import { getStorage, setStorage } from '@/mixin/indexMixin'

/** What people search for tells of their illness, so it is removed when they log out. */
const key = 'quorvel_search_list'

function stored(): string[] {
  const kept = getStorage<unknown>(key)
  return (Array.isArray(kept) ? kept : []).flatMap((entry) => (isRow(entry) && textOf(entry.SearchInfo)) || [])
}

/** The texts that were searched for on this phone, in the order in which they were searched for first. */
export function useSearchHistory() {
  const texts = ref(stored())

  function keep(next: readonly string[]): void {
    setStorage(
      key,
      next.map((SearchInfo) => ({ SearchInfo })),
    )
    texts.value = [...next]
  }
  onEvent(['LoginOut', 'LoginSuccess'], () => {
    texts.value = stored()
  })
  return {
    texts,
    add(text: string): void {
      const before = stored()
      if (text.trim() && !before.includes(text)) keep([...before, text])
    },
    remove: (text: string) => keep(stored().filter((other) => other !== text)),
    clear: () => keep([]),
  }
}

export type SearchHistory = ReturnType<typeof useSearchHistory>
