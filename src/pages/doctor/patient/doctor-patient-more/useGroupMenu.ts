import { ref } from 'vue'
import { umaAppDoctorEvent } from '@/common/analytics/eventTables'
import * as loading from '@/common/loading'
import * as toast from '@/common/toast'
import { mayOpenGroups } from '@/components/pages/doctor/patient/mayOpenGroups'
import { removeGroup } from '@/components/pages/doctor/patient/removeGroup'
import { useAction } from '@/mixin/useAction'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { onTitleButton, useScreen, useTitleBar } from '@/platform/page'

/** How long the message about a removed group can be read before the screen closes. */
const readingMs = 500

/** The buttons in the title bar for the group with which the screen was opened. A subset of the workbench has none. */
export function useGroupMenu({ wayId, dataId, wayName = '' }: { wayId: number; dataId?: string; wayName?: string }) {
  const screen = useScreen()
  const { setButton } = useTitleBar()
  const isOwn = Number(dataId) > 0
  const group = { wayId, dataId: String(Number(dataId ?? 0)) }
  /** Whether the counselor may show groups to the team. */
  const opengroup = ref<boolean>()
  const isRenaming = ref(false)
  /** The group's own name, whatever subset the list shows. */
  const groupName = ref(wayName)

  setButton(0, { hidden: !(wayId === 1000 && isOwn) })
  setButton(1, { hidden: dataId === undefined })
  if (isOwn) void mayOpenGroups().then((answer) => (opengroup.value = answer))

  function editMembers(): void {
    trigger(umaAppDoctorEvent.patient_more_setting)
    screen.open('/pages/doctor/patient/doctor-edit-group/doctor-edit-group', group)
  }

  const [remove] = useAction(async () => {
    // Names the group itself, since the title bar may show another subset.
    if (!(await screen.showModal({ title: groupName.value, content: '确认要移除吗', danger: true }))) return
    await loading.show('移除中', removeGroup(group))
    toast.show('移除成功')
    setTimeout(screen.close, readingMs)
  })

  const openSettings = (): void =>
    screen.open('/pages/doctor/patient/doctor-patient-group-setting/doctor-patient-group-setting', {
      ...group,
      wayName: groupName.value,
    })

  const settingList = isOwn ? ['设置', '编辑', '移除'] : ['设置', '移除']

  const [openMenu] = useAction(async () => {
    const entry = settingList[await screen.showActionSheet({ items: settingList })]
    if (entry === '设置') openSettings()
    else if (entry === '编辑') isRenaming.value = true
    else void remove()
  })

  onTitleButton((index) => (index === 0 ? editMembers() : openMenu()))

  return { opengroup, groupName, isRenaming }
}
