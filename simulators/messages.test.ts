/*
 * Routes sample push messages as clicks in an opened app, and expects each to end on a different,
 * mounted screen with neither a loading notice nor an error text. The weekly reports are left out
 * there, so a second test only checks that their addresses answer.
 */
import { expect, it } from 'vitest'
import { envConfig } from '@/common/envConfig'
import { provideServerActionRoads } from '@/common/serverAction'
import { routePush } from '@/pages/index/index/messages'
import { topScreen } from '@/platform/screens'
import { eventually, openApp, servers } from '../testing/app'
import { samplePushes } from './messages'

provideServerActionRoads(() => import('@/mixin/serverActionRoads'))

// Web pages do not load in tests.
const ofApp = samplePushes.filter(({ message }) => !['WEBVIEWINFO', 'WEEKREPORT'].includes(message.push_type ?? ''))

it.each(ofApp)('the sample message $title leads to something', async ({ title, message }) => {
  const as = title.includes('（咨询师）') ? 'counselor' : 'patient'
  const app = await openApp('/pages/common/common-util-bmi/common-util-bmi', { as })
  // Kept for comparison: the first screen is mounted already, so without it a message that leads
  // nowhere would pass.
  const before = topScreen()
  routePush({ event_type: 'click', extra: message })
  await eventually(() => {
    expect(topScreen()).not.toBe(before)
    expect(topScreen()?.mounted).toBe(true)
    expect(document.querySelector('[aria-label=加载中], .notice--loading')).toBeNull()
  })
  expect([app.text(), ...app.toasts].join()).not.toMatch(/不存在|没有找到|失败/)
})

it.each(['PReport', 'Report'])('the weekly reports are there: %s', async (page) => {
  const request = new Request(new URL(`${envConfig.reportShareUrl}/${page}/list/350`, location.href))
  expect((await servers.fetch(request)).ok).toBe(true)
})
