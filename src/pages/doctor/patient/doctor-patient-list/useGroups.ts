/*
 * Loads the counselor's groups together with the answer on team visibility, and removes one group
 * at a time after a confirmation. Both parts meet in the loaded list: every confirmed removal ends
 * by reloading it, so the screen follows what the server holds.
 */
import { type PatientGroup, patientGroupEndpoints } from '@/api/patientGroup'
import { umaAppDoctorEvent } from '@/common/analytics/eventTables'
import * as loading from '@/common/loading'
import { getNew } from '@/common/request'
import * as toast from '@/common/toast'
import { mayOpenGroups } from '@/components/pages/doctor/patient/mayOpenGroups'
import { removeGroup } from '@/components/pages/doctor/patient/removeGroup'
import { useAction } from '@/mixin/useAction'
import { useLoaded } from '@/mixin/useLoaded'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen } from '@/platform/page'

/** The counselor's groups, and whether new ones may be shown to the team. */
export function useGroups() {
  const screen = useScreen()

  const groups = useLoaded(
    async () => {
      // Both requests run at once. If either fails, the whole load fails, so a list never appears
      // without its flag.
      const [opengroup, groupList] = await Promise.all([
        mayOpenGroups(),
        getNew(patientGroupEndpoints.getPatientGroups),
      ])
      return { opengroup, groupList }
    },
    { auto: false },
  )

  const [remove] = useAction(async ({ WayId, DataId, Way }: PatientGroup) => {
    if (!(await screen.showModal({ title: Way, content: '确认要移除吗', danger: true }))) return
    trigger(umaAppDoctorEvent.patient_custom_remove)
    try {
      await loading.show('加载中', removeGroup({ wayId: WayId, dataId: DataId }))
      toast.show('移除成功')
    } finally {
      // Runs after success and failure alike, and is not awaited, so the removal ends without
      // waiting for the list.
      void groups.reload() // the group may be gone although no answer came
    }
  })

  return { groups, remove }
}
