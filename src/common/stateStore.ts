import { reactive, readonly } from 'vue'

/** What a counselor may do with a patient: nothing, until the server grants it. */
export const noPermissions = {
  permission_chat: false,
  permission_remark: false,
  permission_target: false,
  permission_suggest: false,
  permission_schemes: false,
  permission_attention: false,
  permission_glucose: false,
  permission_unbind_patient: false,
  permission_cases: false,
}
export type DetailPermissions = typeof noPermissions

const values = reactive({
  /** Whether the counselor-team information page is open. */
  isGroupModePageOpen: false,
  /** What the counselor may do with the patient whom they have opened last. */
  doctorPatientDetailPermisson: noPermissions,
})

/** Values that several screens share. They are not stored, so a restart resets them. */
export const state = readonly(values)

export function setGroupMode(isOpen: boolean): void {
  values.isGroupModePageOpen = isOpen
}

export function setDoctorPatientDetailPermisson(permissions: DetailPermissions): void {
  values.doctorPatientDetailPermisson = { ...permissions }
}
