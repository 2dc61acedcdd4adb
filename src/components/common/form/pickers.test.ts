/*
 * Works the option field, the day field and the date-time sheet as a user would, by clicks and
 * keys on mounted components. `placeModel` hands a chosen value back as the new `modelValue`, so a
 * second `choose` in the same test opens on the result of the first. `choose` returns what was
 * selected before it turned a column, which shows where the picker opened.
 */
import { enableAutoUnmount, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it } from 'vitest'
import type { Component } from 'vue'
import { createEventBus } from '@/platform/events'
import { screenKey } from '@/platform/page'
import { replaceStack, type Screen } from '@/platform/screens'
import DateTimeSheet from './DateTimeSheet.vue'
import DayField from './DayField.vue'
import OptionField from './OptionField.vue'

enableAutoUnmount(afterEach)

/**
 * Holds nothing but an event bus; the cast hides that from the type checker, so a component that
 * reads another member of the screen gets undefined here.
 */
const screen = { hooks: createEventBus() } as Partial<Screen> as Screen
beforeEach(() => replaceStack(undefined, [screen]))

const place = (field: Component, props: object) =>
  mount(field, { props, attachTo: document.body, global: { provide: { [screenKey as symbol]: screen } } })

/** A field whose owner takes over what is chosen. */
function placeModel(component: Component, modelValue: string, props: object): VueWrapper {
  // The update handler may name `field` before the assignment is done, because it runs on a later
  // choice. An update emitted during mounting would throw a ReferenceError.
  const field: VueWrapper = place(component, {
    ...props,
    modelValue,
    'onUpdate:modelValue': (chosen: string) => field.setProps({ modelValue: chosen }),
  })
  return field
}

const shown = (field: VueWrapper): string => field.get('.picker-field').text()
const selected = (field: VueWrapper): string[] =>
  field.findAll('.van-picker-column__item--selected').map((option) => option.text())

/** Opens the picker and chooses one text in each column. Gives the texts that were chosen before. */
async function choose(field: VueWrapper, ...texts: string[]): Promise<string[]> {
  await field.get('.picker-field').trigger('click')
  // Must be read before the clicks below, which move the selection.
  const before = selected(field)
  for (const text of texts) {
    // The options are looked up anew for each text, so those redrawn by an earlier choice are
    // found. A text that no option has is skipped without an error and shows up in the expectation
    // that follows.
    await field
      .findAll('.van-picker-column__item')
      .findLast((option) => option.text() === text)
      ?.trigger('click')
  }
  await field.get('.van-picker__confirm').trigger('click')
  return before
}

it('an option field opens on what it shows, so that confirming without turning changes nothing', async () => {
  const field = placeModel(OptionField, '早餐后', {
    label: '时间段',
    options: ['全部', '早餐前', '早餐后'],
    inline: true,
  })
  expect(await choose(field)).toEqual(['早餐后'])
  expect(shown(field)).toBe('早餐后')
  expect(await choose(field, '早餐前')).toEqual(['早餐后'])
  expect(shown(field)).toBe('早餐前')

  await field.setProps({ modelValue: '睡前' }) // a server's value that is not among the options
  expect(await choose(field)).toEqual(['睡前'])
  expect(shown(field)).toBe('睡前')
  // The foreign value stays selected until another option is confirmed; after that the field opens
  // on 全部.
  expect(await choose(field, '全部')).toEqual(['睡前'])
  expect(await choose(field)).toEqual(['全部'])
})

it('a day field opens on what it shows, and on today where that is no date', async () => {
  const field = placeModel(DayField, '1998-04-30', { label: '日期', inline: true })
  expect(await choose(field)).toEqual(['1998年', '04月', '30日'])
  expect(shown(field)).toBe('1998-04-30')
  await field.setProps({ modelValue: '2024-04-01' })
  // The day column is not touched and stays at 01, so 2024-04-01 with 2023年 and 09月 becomes
  // 2023-09-01.
  expect(await choose(field, '2023年', '09月')).toEqual(['2024年', '04月', '01日'])
  expect(shown(field)).toBe('2023-09-01')
  await field.setProps({ modelValue: '--' })
  // Holds while the clock of the test stands at 5 March 2024.
  expect(await choose(field)).toEqual(['2024年', '03月', '05日'])
})

it.each(['2001-02-28 07:05', '2031-01-01 00:00'])('the picker of a minute opens on %s and keeps it', async (time) => {
  const sheet = place(DateTimeSheet, { label: '日期', time })
  await sheet.get('.van-picker__confirm').trigger('click')
  // One event with one argument: the outer list holds the events, the inner one the arguments.
  expect(sheet.emitted('confirm')).toEqual([[time]])
})

it('a picker can be used with the keyboard, and cancelling it changes nothing', async () => {
  const field = placeModel(OptionField, '全部', {
    label: '时间段',
    options: ['全部', '早餐前', '早餐后'],
    inline: true,
  })
  await field.get('.picker-field').trigger('click')
  await field.get('.van-picker-column__item').trigger('keydown', { key: 'ArrowDown' })
  // Shows that the key has moved the selection, so that cancelling has a choice to discard.
  expect(selected(field)).toEqual(['早餐前'])
  await field.get('.van-picker__cancel').trigger('click')
  expect([shown(field), field.find('dialog').exists()]).toEqual(['全部', false])
})

it('a row whose value is chosen is one button that says the value, and a fault with it', () => {
  const field = place(DayField, {
    label: '时间',
    placeholder: '请选择时间',
    modelValue: '2024-03-05',
    fault: '时间太早',
  })
  // Label, value and fault follow one another without the placeholder, which gives way to the
  // chosen value.
  expect(field.get('[role=button]').text()).toBe('时间2024-03-05时间太早')
  expect(field.find('input').exists()).toBe(false)
})
