import { type AdvertDialog, homeEndpoints } from '@/api/home'
import { getCurrentDay } from '@/common/dateFormat'
import { post } from '@/common/request'
import { getItem, setItem } from '@/common/storage'
import { getUniqueGuid } from '@/common/uniqueId'
import { getAPPVersion } from '@/common/version'
import { platformName } from '@/platform/system'

/** The advert dialogs that this phone has shown today, as JSON text. */
const shownKey = 'AdvertDialogTodayShow'
interface Showing {
  id: number
  /** "yyyy-MM-dd" */
  day: string
}

/** Today's advert for the home tab or for a product's page, unless the phone has shown it. */
export async function unseenAdvert(page: 'index_new.html' | 'shop_detail.html'): Promise<AdvertDialog | undefined> {
  const area = { os: platformName(), page, version: await getAPPVersion() }
  const advert = await post(homeEndpoints.GetDialog, { ...area, alias: getUniqueGuid() }, { quiet: true })
  return advert?.ID && !isAdvertSeen(advert) ? advert : undefined
}

export const isAdvertSeen = ({ ID }: AdvertDialog): boolean => shownToday().some(({ id }) => id === ID)

export function rememberAdvert({ ID }: AdvertDialog): void {
  const others = shownToday().filter(({ id }) => id !== ID)
  setItem(shownKey, JSON.stringify([...others, { id: ID, day: today() } satisfies Showing]))
}

function shownToday(): Showing[] {
  try {
    const showings: unknown = JSON.parse(String(getItem(shownKey) || '[]'))
    return Array.isArray(showings) ? (showings as Showing[]).filter((showing) => showing?.day === today()) : []
  } catch {
    return []
  }
}

const today = (): string => getCurrentDay('yyyy-MM-dd')
