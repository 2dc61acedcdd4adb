import { toRef } from 'vue'
import { textOf } from '@/api/answers'
import { dietEndpoints, type MealEntry } from '@/api/diet'
import { events } from '@/common/events'
import * as loading from '@/common/loading'
import { getNew, uploadNew } from '@/common/request'
import * as toast from '@/common/toast'
import { useForm } from '@/components/common/form/useForm'
import { usePictureUploads } from '@/components/common/form/usePictureUploads'
import { withStored } from '@/components/pages/dailyRecords/withStored'
import { type StoredMeal, useDietChanges } from '@/components/pages/diet/useDietChanges'
import { useAction } from '@/mixin/useAction'
import { useDraft } from '@/mixin/useDraft'
import { useEditedForm } from '@/mixin/useEditedRecord'
import { useLoaded } from '@/mixin/useLoaded'
import { useToday } from '@/mixin/useToday'
import { useScreen } from '@/platform/page'

const formOf = ({ ymd, meal }: StoredMeal) => ({
  day: ymd,
  periodId: textOf(meal.dietPeriodId),
  /** What is typed for each food type, by its id. */
  amounts: Object.fromEntries(meal.foods.map(({ foodTypeId, intake }) => [foodTypeId, textOf(intake)])) as Record<
    string,
    string
  >,
  photos: meal.foodImg,
  remark: meal.content,
})
type MealForm = ReturnType<typeof formOf>

const newMeal = (ymd: string): StoredMeal => ({
  nid: '',
  ymd,
  meal: { nid: '', dietPeriodId: '', dietPeriodName: '', foods: [], foodImg: [], content: '' },
})

/** A new meal, or a stored one that is changed. */
export function useDietForm(stored?: StoredMeal) {
  const screen = useScreen()
  const today = useToday()
  const periods = useLoaded(async () => {
    const { dietPeriodId: id = '', dietPeriodName: label = '' } = stored?.meal ?? {}
    return withStored(await getNew(dietEndpoints.getDietPeriod), [{ id, label }])
  })
  const foodTypes = useLoaded(async () => {
    const offered = await getNew(dietEndpoints.getFoodTypeSelect)
    const eaten = (stored?.meal.foods ?? []).map(({ foodTypeId: id, foodTypeName: label, foodUnitName: unitName }) => ({
      id,
      label,
      unitName,
      unitid: offered.find((type) => type.unitName === unitName)?.unitid,
    }))
    return withStored(offered, eaten)
  })

  const { form, save: saveChanges } = useEditedForm(
    stored ?? newMeal(today.value),
    stored && ((meal) => meals.find(meal)),
    {
      read: formOf,
      freeTexts: ['remark'],
    },
  )
  const draft = useDraft(
    `meal ${stored?.meal.nid ?? ''}`,
    form,
    stored ? {} : { moment: 'day', now: () => today.value },
  )
  const meals = useDietChanges({ isNew: !stored, draft })
  const pictures = usePictureUploads(toRef(form, 'photos'), (file, options) =>
    uploadNew(dietEndpoints.uploadDietImg, file, options),
  )

  const period = () => periods.data?.find(({ id }) => String(id) === form.periodId)
  const foodsOf = ({ amounts }: MealForm): MealEntry['foods'] =>
    (foodTypes.data ?? []).flatMap(({ id, unitid }) => {
      const intake = Number(amounts[id])
      return intake > 0 ? { foodTypeId: id, foodTypeUnitId: unitid, intake } : []
    })
  const entryOf = (meal: MealForm): MealEntry => ({
    dietDate: meal.day,
    dietPeriodId: period()?.id ?? meal.periodId,
    foods: foodsOf(meal),
    foodImg: [...meal.photos],
    remark: meal.remark,
  })

  const { faults, check } = useForm({
    period: () => !period() && '请选择用餐时段',
    foods: () => !foodsOf(form).length && '请至少填写一种饮食',
    photos: () => pictures.isSending && '图片正在上传，请稍候',
  })

  const [save, isSaving] = useAction(async () => {
    if (!check()) return
    if (pictures.hasFailed && !(await screen.showModal({ title: '', content: '存在上传失败的图片，是否仍然保存？' })))
      return
    const change = (meal: MealForm, present: StoredMeal) => meals.edit(present, entryOf(meal))
    await loading.show(
      stored ? '修改中' : '保存中',
      stored ? saveChanges(change, { check }) : meals.enter(entryOf(form)),
    )
    draft.discard()
    toast.show(stored ? '修改成功' : '保存成功')
    events.emit('SAVE_BITE_DATA_SUCCESS', {})
    screen.closeRoad(stored ? 2 : 1)
  })

  return { form, draft, periods, foodTypes, pictures, faults, save, isSaving }
}
