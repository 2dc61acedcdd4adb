/*
 * Turns a patient's latest physique into a form of texts, checks that it is complete and sends it
 * as a new record. Loading gathers the known values in `known`, `formOf` makes texts of them, and
 * `recordOf` makes numbers and dates of the texts again. Each field has to be filled before
 * anything is sent. A save is announced by 'EVENT_SAVE_INSULIN_USERINFO', on which the insulin
 * assistant reloads the physique and marks its plans as outdated.
 */
import { bodyLimits } from '@/api/bodyLimits'
import { insulinPlanEndpoints, type PhysiqueInfo } from '@/api/insulinPlan'
import { formatToDay } from '@/common/dateFormat'
import type { PayloadOf } from '@/common/endpoint'
import { events } from '@/common/events'
import { type BbsuserId, numeric } from '@/common/ids'
import * as loading from '@/common/loading'
import { getNew, postNew } from '@/common/request'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useEditedRecord } from '@/mixin/useEditedRecord'
import { useRecordChanges } from '@/mixin/useRecordChanges'
import { useScreen } from '@/platform/page'

/**
 * The form has the same fields as the record but holds each one as text, so an empty field can be
 * told from a number.
 */
type Physique = Record<keyof PhysiqueInfo, string>

/** Only numbers are sent, without a unit: a server ignores "88cm". */
export const measureFields = [
  { field: 'HeightCm', label: '身高(cm)', placeholder: '请输入身高', unit: '', limits: bodyLimits.heightCm },
  { field: 'WeightKg', label: '体重(kg)', placeholder: '请输入体重', unit: '', limits: bodyLimits.weightKg },
  { field: 'WaistLineSizeCm', label: '腰围', placeholder: '请输入腰围', unit: 'cm', limits: bodyLimits.waistCm },
  { field: 'HipLineSizeCm', label: '臀围', placeholder: '请输入臀围', unit: 'cm', limits: bodyLimits.waistCm },
] as const

/** The patient's latest physique as a form; saving it makes a new record. */
export function usePhysique(BbsuserId: BbsuserId) {
  const screen = useScreen()
  /** The latest known value of each field. A colleague's newer record may leave some fields out. */
  let known: Partial<PhysiqueInfo> = {}
  const { record: userInfo, save } = useEditedRecord(
    async () => {
      const latest = await getNew(insulinPlanEndpoints.getUserLatestPhysique, { patbbsid: BbsuserId })
      // Drops empty values and zeros, so that they cannot overwrite what is known. With a height
      // of 165 and a weight of 60 known, a newer record with an empty height and a weight of 58
      // gives 165 and 58.
      const told = Object.entries(latest ?? {}).filter(([, value]) => value)
      known = { ...known, ...Object.fromEntries(told) }
      return known
    },
    { read: formOf, freeTexts: ['PastMedicalHistory'] },
  )
  const changes = useRecordChanges(() => events.emit('EVENT_SAVE_INSULIN_USERINFO', {}))
  const draft = useDraft(`insulin physique ${BbsuserId}`, () => userInfo.data)

  // Gives a function, so the field is looked at when the form is checked, not when the rules are
  // set up. The result is the message for an empty field or a form not loaded yet, and false for a
  // filled one.
  const misses = (field: keyof Physique, text: string) => () => !userInfo.data?.[field] && text
  const { faults, check } = useForm<keyof Physique>({
    Gender: misses('Gender', '请选择性别'),
    BirthDate: misses('BirthDate', '请选择出生日期'),
    HeightCm: misses('HeightCm', '请输入身高信息'),
    WeightKg: misses('WeightKg', '请输入体重信息'),
    WaistLineSizeCm: misses('WaistLineSizeCm', '请输入腰围信息'),
    HipLineSizeCm: misses('HipLineSizeCm', '请输入臀围信息'),
    PastMedicalHistory: misses('PastMedicalHistory', '请输入病史信息'),
    AdmissionDate: misses('AdmissionDate', '请选择入院日期'),
    DischargeDate: misses('DischargeDate', '请选择出院日期'),
  })

  const [saveUserInfo, isSaving] = useAction(async () => {
    // The conversion happens as late as possible: the form stays text until `save` hands it over
    // here.
    const send = (physique: Physique) =>
      changes.change(() => postNew(insulinPlanEndpoints.createPhysiqueInfo, recordOf(BbsuserId, physique)))
    await loading.show('保存中...', save(send, { check }))
    toast.show('成功')
    // Sent before the screen closes, and only after the server has taken the record.
    events.emit('EVENT_SAVE_INSULIN_USERINFO', {})
    screen.close()
  })

  return { userInfo, draft, faults, saveUserInfo, isSaving }
}

/**
 * Expects a form that has passed the check, since `Number('')` is 0 and an empty height would be
 * sent as 0 cm. The birth date gets a time of midnight, while the two hospital dates go out as
 * plain days.
 */
const recordOf = (BbsuserId: BbsuserId, form: Physique): PayloadOf<typeof insulinPlanEndpoints.createPhysiqueInfo> => ({
  bbsid: numeric(BbsuserId),
  gender: form.Gender,
  birthDate: `${form.BirthDate} 00:00:00`,
  heightCm: Number(form.HeightCm),
  weightKg: Number(form.WeightKg),
  waistLineSizeCm: Number(form.WaistLineSizeCm),
  hipLineSizeCm: Number(form.HipLineSizeCm),
  pastMedicalHistory: form.PastMedicalHistory,
  admissionDate: form.AdmissionDate,
  dischargeDate: form.DischargeDate,
})

/** The record as texts; an unknown value is an empty field. */
function formOf(given: Partial<PhysiqueInfo>): Physique {
  const text = (field: keyof PhysiqueInfo) => String(given[field] ?? '')
  // An empty date stays an empty text and does not reach `formatToDay`, whose sign for a missing
  // value would count as filled in.
  const day = (field: keyof PhysiqueInfo) => text(field) && formatToDay(text(field))
  return {
    Gender: text('Gender'),
    BirthDate: day('BirthDate'),
    HeightCm: text('HeightCm'),
    WeightKg: text('WeightKg'),
    WaistLineSizeCm: text('WaistLineSizeCm'),
    HipLineSizeCm: text('HipLineSizeCm'),
    PastMedicalHistory: text('PastMedicalHistory'),
    AdmissionDate: day('AdmissionDate'),
    DischargeDate: day('DischargeDate'),
  }
}
