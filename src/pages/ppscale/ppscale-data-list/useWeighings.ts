import { ref, watch } from 'vue'
import { bodyFatEndpoints } from '@/api/bodyFat'
import { onEvent } from '@/common/events'
import type { BbsuserId } from '@/common/ids'
import { post } from '@/common/request'
import { usePagedRows } from '@/components/common/list/usePagedRows'

/** A person's weighings, newest first. The user's own list loads again after a save and marks a new weighing on top. */
export function useWeighings(bbsid: BbsuserId, isOwn: boolean) {
  const newId = ref<number>()
  /** The weighing that stood on top when the user saved one. */
  let before: { id: number | undefined } | undefined

  const weighings = usePagedRows(
    ({ num: page, size }) => post(bodyFatEndpoints.getBodyFatData, { bbsid, page, size }),
    { key: 'id' },
  )

  watch(
    () => weighings.status,
    (status, last) => {
      if (last !== 'loading' || status === 'failed') return
      if (weighings.isQuiet && !before) return // a quiet reload without a save keeps the mark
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
