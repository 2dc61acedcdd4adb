import { computed, reactive, ref, watch } from 'vue'
import { glucoseEndpoints } from '@/api/glucose'
import { getNew } from '@/common/request'
import * as toast from '@/common/toast'
import { usePagedRows } from '@/components/common/list/usePagedRows'
import * as android from '@/nativeplugins/permissionAndroidPlugin'
import * as ios from '@/nativeplugins/permissionIosPlugin'
import { currentPlace } from '@/platform/location'
import { useScreen } from '@/platform/page'
import { platformName } from '@/platform/system'

const nowhere = { Province: '', City: '', Hospital: '', Hospital_id: 0 }

/** The counselors whom a patient may choose: at first those nearby, later those of an area, a hospital or a search. */
export function useConsultantList() {
  const area = reactive({ ...nowhere })
  /** The province in which the phone is, while the list shows its counselors. */
  const autoGetProvince = ref('')
  /** The text in the search field. The list follows when the user submits or empties it. */
  const typed = ref('')
  let search = ''
  const screen = useScreen()
  /** The user has chosen an area or searched, so a place found later must not change the list. */
  let isAsked = false

  const list = usePagedRows(
    ({ num, size }) =>
      getNew(glucoseEndpoints.getConsultants, {
        hosid: area.Hospital_id,
        search,
        page: num,
        size,
        province: autoGetProvince.value,
        city: '',
      }),
    { size: 20, key: ({ docid, teamid }) => `${docid} ${teamid}` }, // a team's `docid` may be its leader's
  )

  const areaText = computed(() => {
    const { Province, City, Hospital } = area
    return City || Hospital ? [Province, City, Hospital].join('-') : Province
  })

  function lookIn(place: typeof nowhere, locatedProvince = ''): void {
    Object.assign(area, place)
    autoGetProvince.value = locatedProvince
    list.restart()
  }

  function chooseArea([province, city, hospital]: [{ name: string }, { name: string }, { name: string; id: number }]) {
    isAsked = true
    typed.value = search = ''
    lookIn({ Province: province.name, City: city.name, Hospital: hospital.name, Hospital_id: hospital.id })
  }

  function clearArea(): void {
    isAsked = true
    lookIn(nowhere)
  }

  function searchFor(text: string): void {
    isAsked = true
    typed.value = search = text.trim()
    if (search) lookIn(nowhere)
    else list.restart()
  }

  watch(typed, (text) => {
    if (!text && search) searchFor('')
  })

  async function locate(): Promise<void> {
    try {
      const { province, city } = await currentPlace()
      if (isAsked || !screen.isOpen()) return
      const name = province || city
      lookIn({ ...nowhere, Province: name }, name)
    } catch {
      if (screen.isOpen()) toast.show('获取地址失败，将导致部分功能不可用')
    }
  }

  const { checkLocationPermission } = platformName() === 'android' ? android : ios
  checkLocationPermission({ success: () => void locate() })

  return { list, areaText, autoGetProvince, typed, chooseArea, clearArea, searchFor }
}
