import { ref, watch } from 'vue'
import { bodyFatEndpoints } from '@/api/bodyFat'
import { onEvent } from '@/common/events'
import type { BbsuserId } from '@/common/ids'
import { post } from '@/common/request'
import { usePagedRows } from '@/components/common/list/usePagedRows'

/** Somebody's weighings, newest first. The user's own follow what is saved, and one that is new on top is marked. */
export function useWeighings(bbsid: BbsuserId, isOwn: boolean) {
  const newId = ref<number>()
  /** What stood on top when a save was announced. */
  let before: { id: number | undefined } | undefined

  const weighings = usePagedRows(
    ({ num: page, size }) => post(bodyFatEndpoints.getBodyFatData, { bbsid, page, size }),
    { key: 'id' },
  )

  watch(
    () => weighings.status,
    (status, last) => {
      if (last !== 'loading' || status === 'failed') return
      if (weighings.isQuiet && !before) return // the user has only come back
      const top = weighings.rows[0]?.id
      newId.value = before && top !== before.id ? top : undefined
      before = undefined
    },
  )

  if (isOwn) {
    onEvent('SAVE_PPSCALE_DATA_SUCCESS', () => {
      before = { id: weighings.rows[0]?.id }
      weighings.reload()
    })
    onEvent('DELETE_PPSCALE_DATA_SUCCESS', weighings.reload)
  }

  return { weighings, newId }
}
