import { textOf } from '@/api/answers'
import { type ExerciseEntry, sportEndpoints } from '@/api/sport'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { getNew } from '@/common/request'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { withStored } from '@/components/pages/dailyRecords/withStored'
import { type StoredExercise, useExercises } from '@/components/pages/sport/useExercises'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useEditedForm } from '@/mixin/useEditedRecord'
import { useLoaded } from '@/mixin/useLoaded'
import { useToday } from '@/mixin/useToday'
import { useScreen } from '@/platform/page'

const formOf = ({ ymd, exercise }: StoredExercise) => ({
  typeId: textOf(exercise.sportType),
  day: ymd,
  minutes: textOf(exercise.sportMinute),
  remark: exercise.remark,
})
type ExerciseForm = ReturnType<typeof formOf>

const newExercise = (ymd: string): StoredExercise => ({
  nid: '',
  ymd,
  exercise: { sportNid: '', sportType: '', sportTypeName: '', sportMinute: '', sportStartDate: ymd, remark: '' },
})

/** A new exercise, or a stored one that is changed. */
export function useExerciseForm(stored?: StoredExercise) {
  const screen = useScreen()
  const today = useToday()
  const types = useLoaded(async () => {
    const { sportType: id = '', sportTypeName: label = '' } = stored?.exercise ?? {}
    return withStored(await getNew(sportEndpoints.getSportProjectSelect), [{ id, label }])
  })

  const { form, save: saveChanges } = useEditedForm(
    stored ?? newExercise(today.value),
    stored && ((known) => exercises.find(known)),
    {
      read: formOf,
      freeTexts: ['remark'],
    },
  )
  const draft = useDraft(
    `exercise ${stored?.exercise.sportNid ?? ''}`,
    form,
    stored ? {} : { moment: 'day', now: () => today.value },
  )
  const exercises = useExercises({ isNew: !stored, draft })
  const type = () => types.data?.find(({ id }) => String(id) === form.typeId)

  const { faults, check } = useForm({
    type: () => !type() && '请选择运动类型',
    minutes: () => !(form.minutes && Number(form.minutes) >= 0) && '请填写运动时长',
  })

  const entryOf = ({ day, minutes, remark, typeId }: ExerciseForm): ExerciseEntry => ({
    sportType: type()?.id ?? typeId,
    sportMinute: Number(minutes),
    sportStartDate: day,
    remark,
  })

  const [save, isSaving] = useAction(async () => {
    if (!check()) return
    const change = (exercise: ExerciseForm, present: StoredExercise) => exercises.edit(present, entryOf(exercise))
    await loading.show(
      stored ? '修改中' : '保存中',
      stored ? saveChanges(change, { check }) : exercises.enter(entryOf(form)),
    )
    draft.discard()
    toast.show(stored ? '修改成功' : '保存成功')
    events.emit('SAVE_SPORT_DATA_SUCCESS', {})
    screen.closeRoad(stored ? 2 : 1)
  })

  return { form, draft, types, faults, save, isSaving }
}
