/*
 * Checks that the shared state takes changes from its setters alone, neither from a direct write
 * nor through an object handed in earlier.
 */
import { expect, it, vi } from 'vitest'
import { setDoctorPatientDetailPermisson, setGroupMode, state } from './stateStore'

it('changes only through its own operations', () => {
  const warning = vi.spyOn(console, 'warn').mockReturnValue()
  const permissions = { ...state.doctorPatientDetailPermisson, permission_chat: true }
  setDoctorPatientDetailPermisson(permissions)
  setGroupMode(true)
  // The setter stored a copy, so this later change must not show in the state.
  permissions.permission_cases = true
  Object.assign(state, { isGroupModePageOpen: false })

  expect([
    state.isGroupModePageOpen,
    state.doctorPatientDetailPermisson.permission_chat,
    state.doctorPatientDetailPermisson.permission_cases,
  ]).toEqual([true, true, false])
  // Vue's readonly proxy answers the `Object.assign` with a warning instead of an exception.
  expect(warning).toHaveBeenCalled()
})
