/*
 * Mounts a small form with two rules and follows one fault from `check` to the toast, the mark,
 * the focus and the description of the input. The rules read refs, so typing alone can clear a
 * mark.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { defineComponent, nextTick, ref } from 'vue'
import { notices } from '@/platform/dialogs'
import FormCard from './FormCard.vue'
import { useForm } from './useForm'

const Form = defineComponent({
  components: { FormCard },
  setup() {
    const name = ref('')
    const phone = ref('')
    return {
      name,
      phone,
      ...useForm({
        name: () => !name.value && '请输入真实姓名',
        phone: () => (!phone.value && '请输入手机号') || (phone.value.length !== 11 && '手机号格式不对'),
      }),
    }
  },
  template: `<div>
    <FormCard title="姓名" :fault="faults.name"><input v-model="name" /></FormCard>
    <FormCard title="手机号" :fault="faults.phone"><input v-model="phone" /></FormCard>
  </div>`,
})

it('tells the first fault, marks its field alone and brings it into sight; the mark goes once the field is right', async () => {
  const form = mount(Form, { attachTo: document.body })
  const [name, phone] = form.findAll('input')
  const marks = () => form.findAll('.field-fault').map((mark) => mark.text())
  const scrolled = vi.spyOn(Element.prototype, 'scrollIntoView')

  // The name is empty too, but a check of named fields passes over the others.
  expect(form.vm.check('phone')).toBe(false)
  await nextTick()
  expect(marks()).toEqual(['请输入手机号'])

  expect(form.vm.check()).toBe(false)
  // The form scrolls and focuses in a timeout after `check` has returned, so this has to be waited
  // for.
  await vi.waitFor(() => expect(scrolled).toHaveBeenCalled())
  expect([notices.toast, marks()]).toEqual(['请输入真实姓名', ['请输入真实姓名']])
  expect(document.activeElement).toBe(name?.element)
  expect(name?.element.getAttribute('aria-describedby')).toBe(form.get('.field-fault').element.id)

  await name?.setValue('陈建国')
  // No new check is needed: the rule of the marked name now gives an empty text. The phone is
  // still wrong but was not marked.
  expect(marks()).toEqual([])
  await phone?.setValue('138')
  expect([form.vm.check(), notices.toast]).toEqual([false, '手机号格式不对'])
  await phone?.setValue('13800000002')
  expect([form.vm.check(), marks()]).toEqual([true, []])
  form.unmount()
})
