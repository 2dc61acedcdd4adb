import { toRaw, watch } from 'vue'
import { patientDetailEndpoints } from '@/api/patientDetail'
import type { BbsuserId } from '@/common/ids'
import { getNew } from '@/common/request'
import { type DetailPermissions, noPermissions, setDoctorPatientDetailPermisson, state } from '@/common/stateStore'
import { checkEmpty } from '@/common/storage'
import { type Loaded, useLoaded } from '@/mixin/useLoaded'
import { onShow, onUnload } from '@/platform/page'

/**
 * The store has room for the permissions of one patient only. Each open page of a patient has a function here that
 * writes its own ones into the store. The page that was seen last stands at the end: its permissions count, also on the
 * screens opened over it.
 */
const openPages: (() => void)[] = []

/** What the counselor may do with the patient of this page. */
export function usePermissions(pat_bbsid: BbsuserId): Loaded<DetailPermissions> {
  const granted = useLoaded(() => getNew(patientDetailEndpoints.getAction, { pat_bbsid, action: '' }))

  const publish = (): void => setDoctorPatientDetailPermisson({ ...noPermissions, ...granted.data })

  function leave(): void {
    if (openPages.includes(publish)) openPages.splice(openPages.indexOf(publish), 1)
  }

  watch(
    () => granted.data,
    () => openPages.at(-1) === publish && publish(),
  )
  onShow(() => {
    leave()
    openPages.push(publish)
    publish()
    if (granted.status === 'failed') void granted.reload()
  })
  onUnload(() => {
    leave()
    openPages.at(-1)?.()
  })
  return granted
}

/**
 * For a screen opened over the patient's page. After a reload of the browser, that page is not there to load the
 * permissions.
 */
export function usePermissionsAfterReload(pat_bbsid: BbsuserId | undefined): void {
  const isKnown = toRaw(state.doctorPatientDetailPermisson) !== noPermissions
  if (!isKnown && pat_bbsid && !checkEmpty(pat_bbsid)) usePermissions(pat_bbsid)
}
