import { reactive, readonly } from 'vue'

/** What a counselor may do with the patient opened last. */
export interface DetailPermissions {
  permission_chat: boolean
  permission_remark: boolean
  permission_target: boolean
  permission_suggest: boolean
  permission_schemes: boolean
  permission_attention: boolean
  permission_glucose: boolean
  permission_unbind_patient: boolean
  permission_cases: boolean
}

const values = reactive({
  /** Whether the counselor-team information page is open. */
  isGroupModePageOpen: false,
  doctorPatientDetailPermisson: {
    permission_chat: false,
    permission_remark: false,
    permission_target: false,
    permission_suggest: false,
    permission_schemes: false,
    permission_attention: false,
    permission_glucose: false,
    permission_unbind_patient: false,
    permission_cases: false,
  } as DetailPermissions,
})

/** What several screens read without passing it along; it starts anew with each start of the app. */
export const state = readonly(values)

export function setGroupMode(isOpen: boolean): void {
  values.isGroupModePageOpen = isOpen
}

export function setDoctorPatientDetailPermisson(permissions: DetailPermissions): void {
  values.doctorPatientDetailPermisson = { ...permissions }
}
