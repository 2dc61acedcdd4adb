/*
 * Reads and changes the times that bound a patient's measuring periods. A change is merged into
 * the stored slots, so those not sent keep their times.
 */
import { glucoseTimeSlotEndpoints } from '@/api/glucoseTimeSlots'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { timeSlotsOf } from './data'

const isTime = (text: unknown) => /^([01]\d|2[0-3]):[0-5]\d$/.test(String(text))

/** The patient's measuring periods. */
export default function timeSlots({ newApi }: LocalServers) {
  newApi.patients.onGet(glucoseTimeSlotEndpoints.getSugarTimeSlot, (_, patient) => timeSlotsOf(patient))
  newApi.patients.on(glucoseTimeSlotEndpoints.setSugarTimeSlot, (slots, patient) => {
    // One malformed time refuses the whole change before anything is stored.
    if (!Object.values(slots).every(isTime)) refuse(refusalCode.refused, '时间格式不正确')
    Object.assign(timeSlotsOf(patient), slots)
  })
}
