import {
  computed,
  getCurrentInstance,
  inject,
  type InjectionKey,
  type MaybeRefOrGetter,
  onScopeDispose,
  provide,
  ref,
  toValue,
} from 'vue'
import * as toast from '@/common/toast'

/** A text says what is wrong; anything else that the field may stay as it is. */
type Rule = () => string | false | undefined

/** A field that knows itself what may be typed into it. */
interface CheckedField {
  fault(): string | undefined
  mark(): void
}
const checkedFields: InjectionKey<Set<CheckedField>> = Symbol('checked fields')
let markCount = 0

/**
 * What is wrong with the text of a field, once its user has left it (`leave`) or wants to save. The form around it, the
 * nearest `useForm`, saves nothing before it is right.
 */
export function useOwnFault(fault: () => string | undefined) {
  const fields = inject(checkedFields, undefined)
  if (!fields) throw new Error('A field that checks what is typed needs a form that asks it: useForm')
  const isMarked = ref(false)
  const leave = () => (isMarked.value = true)
  const field = { fault, mark: leave }
  fields.add(field)
  onScopeDispose(() => fields.delete(field))
  return { fault: computed(() => (isMarked.value ? fault() : undefined)), leave }
}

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
 * Number fields refuse by themselves what is no number or beyond their limits; the rules need not say it again. One step of a
 * long form checks its own fields: `check('name', 'phone')`. Where a server names the fields, the rules come as a getter.
 */
export function useForm<Field extends string>(rules: MaybeRefOrGetter<Record<Field, Rule>>) {
  const owner = getCurrentInstance()
  const marked = ref<Field>()
  const typedFields = new Set<CheckedField>()
  provide(checkedFields, typedFields)

  const faults = computed(() => {
    const field = marked.value as Field | undefined
    return (field ? { [field]: toValue(rules)[field]?.() || undefined } : {}) as Partial<Record<Field, string>>
  })

  function check(...fields: Field[]): boolean {
    const present = toValue(rules)
    const inOrder = Object.keys(present) as Field[]
    const missed = inOrder.find((field) => (!fields.length || fields.includes(field)) && present[field]())
    marked.value = missed
    if (missed !== undefined) return refuse(present[missed]() || '')
    const refused = [...typedFields].find((field) => field.fault())
    refused?.mark()
    return !refused || refuse(refused.fault())
  }

  /** Marks what its user has left wrong, as number fields do by themselves: `@blur="leave('count')"`. */
  function leave(field: Field): void {
    if (toValue(rules)[field]()) marked.value = field
  }

  function refuse(why = ''): false {
    toast.show(why)
    setTimeout(() => showMarked(why)) // once the mark stands and the form takes taps again
    return false
  }

  function showMarked(why: string): void {
    const screen = (owner?.proxy?.$el as Node | undefined)?.parentElement
    const marks = [...(screen?.querySelectorAll('.field-fault, .van-field__error-message') ?? [])]
    const mark = marks.find(({ textContent }) => textContent === why) ?? marks[0]
    mark?.closest('details')?.setAttribute('open', '')
    const field = mark?.closest<HTMLElement>('.card, .van-field') ?? mark?.parentElement
    const control =
      field?.querySelector<HTMLElement>('input:not([type=radio]), textarea')
      ?? (field?.tabIndex === 0 ? field : field?.querySelector<HTMLElement>('button, [tabindex]'))
    if (mark) control?.setAttribute('aria-describedby', (mark.id ||= `fault-${++markCount}`))
    control?.focus({ preventScroll: true }) // a screen reader says what is described, and cuts the toast short
    mark?.scrollIntoView({ block: 'center', behavior: 'smooth' })
  }

  return { faults, check, leave }
}
