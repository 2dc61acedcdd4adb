/*
 * Reads and changes the times that bound a patient's measuring periods, and hands out a fixed
 * picture of the mini program's code.
 */
import { GetMiniProgramQRCode, getSugarTimeSlot, setSugarTimeSlot } from '@/api/setting'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { timeSlotsOf } from './timeSlots'

/**
 * Takes "00:00" to "23:59" with two digits each; "7:30" and "24:00" fail.
 */
const isTime = (text: unknown) => /^([01]\d|2[0-3]):[0-5]\d$/.test(String(text))

/** The patient's measuring periods, and the code by which the family follows the readings. */
export default function timeSlots({ main, newApi }: LocalServers) {
  newApi.patients.onGet(getSugarTimeSlot, (_, patient) => timeSlotsOf(patient))
  newApi.patients.on(setSugarTimeSlot, (slots, patient) => {
    // One wrong time refuses the whole change, before anything is stored.
    if (!Object.values(slots).every(isTime)) refuse(refusalCode.refused, '时间格式不正确')
    Object.assign(timeSlotsOf(patient), slots)
  })
  main.patients.on(GetMiniProgramQRCode, () => '/local/files/app/img/my/mini_program_code.png')
}
