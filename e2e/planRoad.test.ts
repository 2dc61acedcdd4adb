/*
 * Checks that a monitoring plan saved in the counselor's browser page appears in the patient's.
 * The two pages share nothing here but the server behind them, so the patient's page is opened
 * only after the save is confirmed.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useBrowser } from '../testing/browser'

const { open } = useBrowser()

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true')

it('brings the plan that a counselor sets to the patient', async () => {
  const counselor = await open('pages/doctor/patient/doctor-patient-list/doctor-patient-list', { as: 'counselor' })
  await counselor.getByRole('tab', { name: '我的患者' }).click()
  await counselor.getByRole('searchbox').locator('visible=true').fill('陈建国')
  await counselor.keyboard.press('Enter')
  await counselor.getByRole('link').filter({ hasText: '陈建国' }).first().click()
  await button(counselor, '血糖监测方案').click()
  const cell = counselor.getByRole('switch', { name: '周二凌晨测量' })
  // The click only toggles, so the cell must start switched off; otherwise the test would remove
  // the measurement that it looks for in Tuesday's first cell.
  expect(await cell.getAttribute('aria-checked')).toBe('false')
  await cell.click()
  await button(counselor, '保存方案').click()
  await counselor.getByText('保存成功').waitFor()

  const patient = await open('pages/glucose/glucose-control-program/glucose-control-program', { as: 'patient' })
  const tuesday = patient.getByRole('row').filter({ has: patient.getByRole('rowheader', { name: '周二' }) })
  expect(await tuesday.getByRole('cell').first().innerText()).toBe('测量')
})
