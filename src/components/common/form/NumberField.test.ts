/*
 * Mounts a small form with the number fields and a code field, and types into it as a user would.
 * One test follows typed text through blur and the form's check; the other follows a keyboard that
 * composes characters before it commits them. Both compare what the field shows with what the
 * model holds.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { defineComponent, ref } from 'vue'
import { Field } from 'vant'
import { notices } from '@/platform/dialogs'
import { digitsOnly } from './digitsOnly'
import NumberField from './NumberField.vue'
import RangeSteppers from './RangeSteppers.vue'
import { useForm } from './useForm'

const Form = defineComponent({
  components: { Field, NumberField, RangeSteppers },
  // The models of the steppers may be strings as well as numbers: they start as numbers, but
  // typing leaves text in them.
  setup: () => ({
    weight: ref('725'),
    from: ref<string | number>(4.4),
    to: ref<string | number>(7),
    code: ref(''),
    digitsOnly,
    ...useForm({}),
  }),
  template: `<div>
    <NumberField v-model="weight" label="体重" :limits="{ least: 2, most: 500 }" stored="725" />
    <RangeSteppers v-model:from="from" v-model:to="to" label="目标" :min="0.8" :max="33.3" :step="0.1" :decimals="1" />
    <Field v-bind="digitsOnly" v-model="code" />
  </div>`,
})

it('reads what is typed, refuses what is beyond the limits and changes nothing by itself', async () => {
  const form = mount(Form, { attachTo: document.body })
  const [weight, from] = form.findAll('input')
  // Blur comes before the check, and the shown text is read before the check runs.
  const typed = async (field: typeof weight, text: string) => {
    await field?.setValue(text)
    await field?.trigger('blur')
    return [field?.element.value, form.vm.check()]
  }
  // 725 is above the limit of 500 and passes because it equals `stored`.
  expect(form.vm.check(), 'what the server has may stay').toBe(true)
  expect(await typed(weight, '72，5')).toEqual(['72.5', true])
  // A refused value stays as it was typed; it is not moved to the nearest limit.
  expect(await typed(weight, '-8')).toEqual(['-8', false])
  expect([notices.toast, form.text()]).toEqual([
    '请输入2~500之间的数字',
    expect.stringContaining('请输入2~500之间的数字'),
  ])
  expect(await typed(weight, '72')).toEqual(['72', true])

  expect(await typed(from, '7。5')).toEqual(['7.5', true])
  expect(await typed(from, '75')).toEqual(['75', false])
  // The model also holds the refused 75, so whoever saves the form must ask check() first.
  expect([form.vm.weight, form.vm.from]).toEqual(['72', '75'])
  form.unmount()
})

// The place counts all inputs of the form. The steppers have two, so the code field is number 3.
// It drops the point that the number fields keep: 65 instead of 6.5.
it.each([
  ['weight', 0, '6.5'],
  ['from', 1, '6.5'],
  ['code', 3, '65'],
] as const)(
  'leaves the field for %s alone while a keyboard composes, and reads it then',
  async (model, place, read) => {
    const form = mount(Form, { attachTo: document.body })
    const field = form.findAll('input')[place] ?? expect.fail('no field')
    const before = form.vm[model]
    await field.trigger('compositionstart')
    field.element.value = '６。5'
    await field.trigger('input')
    // Rewriting the text at this point would disturb the composition, so neither field nor model
    // may change before it ends.
    expect([field.element.value, form.vm[model]]).toEqual(['６。5', before])
    await field.trigger('compositionend')
    expect([field.element.value, form.vm[model]]).toEqual([read, read])
    form.unmount()
  },
)
