/*
 * Lets patients read and change their health profile and identity card, and finds the userNumber
 * that goes with a BBS id. Most profile fields live on the patient object itself, while the text
 * on other illnesses and the card number are in separate records per patient. Reading and writing
 * the profile are counterparts, so a change to one usually needs the same change in the other.
 */
import { patientInfo as patientInfoEndpoints } from '@/api/patientInfo'
import type { LocalServers } from '../core/localServers'
import { patientFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import { identityOf, otherIllnessesOf } from './data'

/**
 * Tests the form alone: 17 digits and then a digit or an X in either case, with nothing before or
 * after.
 */
const isIdCard = (number: string) => /^\d{17}[\dXx]$/.test(number)

/** A patient's health profile and identity card. */
export default function patientInfo({ main, newApi: { patients } }: LocalServers) {
  main.on(patientInfoEndpoints.getyhbh, ({ bbsuserid }, user) => patientFor(user, { BbsuserId: bbsuserid }).userNumber)
  // Days are stored without a time and get midnight added on the way out. An unknown birth date
  // stays empty, while an unknown diabetes date becomes null.
  patients.onGet(patientInfoEndpoints.getUserDiabetesInfo, (_, patient) => ({
    name: patient.name,
    gender: patient.sex,
    birthDate: patient.birthDate && `${patient.birthDate} 00:00:00`,
    height: String(patient.heightCm),
    weight: String(patient.weightKg),
    diabetesType: patient.diabetesType,
    diabetesDate: patient.diabetesDate ? `${patient.diabetesDate} 00:00:00` : null,
    complication: patient.complications.join(),
    otherComplication: otherIllnessesOf(patient).text,
  }))
  patients.on(patientInfoEndpoints.setUserDiabetesInfo, (profile, patient) => {
    if (!profile.name || !profile.gender || !profile.diabetesType) refuse(refusalCode.refused, '资料不完整')
    // Changes the patient object in place, so whoever holds it sees the new profile. The slices
    // keep the ten characters of the day and drop the time that the getter adds. An empty
    // complication text becomes a list with one empty text, which joins to an empty text again.
    Object.assign(patient, {
      name: profile.name,
      sex: profile.gender,
      birthDate: profile.birthDate?.slice(0, 10) ?? '',
      heightCm: Number(profile.height),
      weightKg: Number(profile.weight),
      diabetesType: profile.diabetesType,
      diabetesDate: profile.diabetesDate?.slice(0, 10) ?? '',
      complications: profile.complication.split(','),
    })
    otherIllnessesOf(patient).text = profile.otherComplication
  })
  patients.onGet(patientInfoEndpoints.getIDCard, (_, patient) => identityOf(patient).idCard)
  patients.on(patientInfoEndpoints.setIDCard, ({ idcard }, patient) => {
    if (!isIdCard(idcard)) refuse(refusalCode.refused, '身份证号不正确')
    identityOf(patient).idCard = idcard
  })
  patients.on(patientInfoEndpoints.setIDCardAndName, ({ name, idcard }, patient) => {
    if (!name || !isIdCard(idcard)) refuse(refusalCode.refused, '姓名或身份证号不正确')
    identityOf(patient).idCard = idcard
  })
}
