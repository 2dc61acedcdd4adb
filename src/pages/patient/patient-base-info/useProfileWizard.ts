/*
 * Holds the state and actions of the profile wizard. The stored profile is loaded and read into a
 * form, goOn checks the fields of the current step before moving on, and save merges the form with
 * the profile as the server has it at that time. The day of opening serves both reading and
 * writing, so that the two conversions cancel out for untouched fields.
 */
import { computed, ref, shallowRef, watch } from 'vue'
import { type DiabetesProfile, patientInfo } from '@/api/patientInfo'
import { umaAppMyEvent } from '@/common/analytics/eventTables'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { getNew, postNew } from '@/common/request'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useEditedRecord } from '@/mixin/useEditedRecord'
import { trigger } from '@/nativeplugins/dataEventPlugin'
import { useScreen, useScrollPlace } from '@/platform/page'
import { contradicts, illnessesFor, type ProfileForm, readProfile, tick, writeProfile } from './profileForm'

const longestName = 10
const contradiction = '当前已经选择了无以往病史,不能选择再选择其他类型'
/** What each step asks. */
const steps = [['gender', 'name'], ['birthYear', 'heightCm', 'weightKg'], ['diabetesType'], ['complications']] as const

/** The patient's own health profile in four steps; only the last one saves. */
export function useProfileWizard() {
  const step = ref(0)
  const screen = useScreen()
  const place = useScrollPlace()
  const stored = shallowRef<Partial<DiabetesProfile>>({})
  /** The day from which years are counted, also if the form is saved only after New Year. */
  const openedOn = new Date()

  const { record: profile, save: saveChanges } = useEditedRecord(
    async () => {
      // A user without a profile may get null; the empty object then reads as a form with nothing
      // given.
      stored.value = (await getNew(patientInfo.getUserDiabetesInfo)) ?? {}
      return stored.value
    },
    { read: (present) => readProfile(present, openedOn), freeTexts: ['name', 'otherComplication'] },
  )
  const draft = useDraft('health profile', () => profile.data)

  // Each rule gives the text of its fault, or false when the field is fine.
  const { faults, check } = useForm({
    gender: () => !profile.data?.gender && '请选择性别',
    name() {
      const { name = '' } = profile.data ?? {}
      // A name of blanks counts as empty, while blanks around a name count towards its length.
      return name.trim() ? name.length > longestName && `名字不能超过${longestName}个字符` : '名字不能为空'
    },
    birthYear: () => !profile.data?.birthYear && '请选择出生年份',
    heightCm: () => !profile.data?.heightCm && '请选择身高',
    weightKg: () => !profile.data?.weightKg && '请选择体重',
    diabetesType: () => !profile.data?.diabetesType && '请选择糖尿病类型',
    // Taps cannot bring about the contradiction, but a stored profile or a merge with another
    // phone's changes can.
    complications: () =>
      (!complications.value.length && '请选择并发症情况') || (contradicts(complications.value) && contradiction),
  })

  // The setter receives the whole wanted list. If tick refuses it, the form keeps its old ticks
  // and the user is told why.
  const complications = computed({
    get: () => profile.data?.complications ?? [],
    set(wanted) {
      if (!profile.data) return
      const ticked = tick(profile.data.complications, wanted)
      if (ticked) profile.data.complications = ticked
      else toast.show(contradiction)
    },
  })

  // Joins stored and ticked illnesses, so that one of the user's own stays on offer after it is
  // unticked, and also after a save whose answer was lost has removed it from the server.
  const illnesses = computed(() =>
    illnessesFor({ complication: [stored.value.complication, profile.data?.complications].join() }),
  )

  function goOn(): void {
    if (check(...(steps[step.value] ?? []))) step.value++
  }

  const [save, isSaving] = useAction(async () => {
    const send = (form: ProfileForm, present: Partial<DiabetesProfile>) =>
      postNew(patientInfo.setUserDiabetesInfo, writeProfile(form, present, openedOn))
    // When saving fails, the lines below are skipped: the page stays open with its entries for
    // another try, and no other page is told to refresh.
    await loading.show('加载中...', saveChanges(send, { check }))
    toast.show('已完成')
    trigger(umaAppMyEvent.event_me_setting_info, { role: '患者' })
    screen.close()
    events.emit('updateTask', { msg: '页面更新' })
    events.emit('refreshMyPage', {})
  })

  watch(step, () => place.scrollTo(0))

  return { step, lastStep: steps.length - 1, profile, draft, illnesses, complications, faults, goOn, save, isSaving }
}
