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

/** Gives a text that says what is wrong, or anything else if the field is right. */
type Rule = () => string | false | undefined

/** A field that checks its own text, such as a `NumberField`. */
interface CheckedField {
  fault(): string | undefined
  mark(): void
}
const checkedFields: InjectionKey<Set<CheckedField>> = Symbol('checked fields')
let markCount = 0

/**
 * For fields that check their own text. Gives the fault once the user has left the field (`leave`) or tries to save.
 * The nearest `useForm` above refuses to save while there is one.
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
 * The checks of a form, in the order in which they are made. The first one that fails is shown in a toast and marked at its
 * field, which scrolls into sight. The mark goes as soon as the field is right.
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
 * Number fields check by themselves whether a text is a number within its limits, so the rules need not. A step of a long
 * form checks only its own fields: `check('name', 'phone')`. If a server decides which fields there are, pass the rules as a
 * getter.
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

  /** Marks a field that is wrong when the user leaves it, as number fields do by themselves: `@blur="leave('count')"`. */
  function leave(field: Field): void {
    if (toValue(rules)[field]()) marked.value = field
  }

  function refuse(why = ''): false {
    toast.show(why)
    setTimeout(() => showMarked(why)) // after the mark is drawn and the form takes taps again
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
    control?.focus({ preventScroll: true }) // a screen reader then reads the fault, even if that interrupts the toast
    mark?.scrollIntoView({ block: 'center', behavior: 'smooth' })
  }

  return { faults, check, leave }
}
