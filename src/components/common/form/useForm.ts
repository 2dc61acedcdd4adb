import { computed, getCurrentInstance, type MaybeRefOrGetter, ref, toValue } from 'vue'
import * as toast from '@/common/toast'

/** A text says what is wrong; anything else that the field may stay as it is. */
type Rule = () => string | false | undefined

/**
 * The checks of a form, in the order in which they are made. The first that fails is told in a toast and marked at its
 * field, which comes into sight; the mark goes as soon as the field is right.
 *
 *     const { faults, check } = useForm({
 *       name: () => !name.value && '请输入真实姓名',
 *       phone: () => !checkPhoneNumber(phone.value) && '手机号格式不对',
 *     })
 *     const [save] = useAction(async () => { if (check()) await postNew(…) })
 *
 *     <van-field v-model="name" label="真实姓名" :error-message="faults.name" />
 *     <FormCard title="工牌" :fault="faults.photo">…</FormCard>
 *
 * One step of a long form checks its own fields: `check('name', 'phone')`. Where a server names the fields, the rules come as
 * a getter.
 */
export function useForm<Field extends string>(rules: MaybeRefOrGetter<Record<Field, Rule>>) {
  const owner = getCurrentInstance()
  const marked = ref<Field>()

  const faults = computed(() => {
    const field = marked.value as Field | undefined
    return (field ? { [field]: toValue(rules)[field]?.() || undefined } : {}) as Partial<Record<Field, string>>
  })

  function check(...fields: Field[]): boolean {
    const present = toValue(rules)
    const inOrder = Object.keys(present) as Field[]
    const missed = inOrder.find((field) => (!fields.length || fields.includes(field)) && present[field]())
    marked.value = missed
    if (missed === undefined) return true
    toast.show(present[missed]() || '')
    setTimeout(showMarked) // once the mark stands and the form takes taps again
    return false
  }

  function showMarked(): void {
    const screen = (owner?.proxy?.$el as Node | undefined)?.parentElement
    const mark = screen?.querySelector('.field-fault, .van-field__error-message')
    const field = mark?.closest<HTMLElement>('.card, .van-field')
    const input = field?.querySelector<HTMLElement>('input:not([type=radio]), textarea')
    ;(input ?? field)?.focus({ preventScroll: true })
    mark?.scrollIntoView({ block: 'center', behavior: 'smooth' })
  }

  return { faults, check }
}
