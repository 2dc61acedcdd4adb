/*
 * Serves bodies that are no valid static file and checks the toast. `readStaticFile` shows a given
 * `msg` itself; a page that is not JSON is left to `tellFailure`.
 */
import { expect, it, onTestFinished } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { notices } from '@/platform/dialogs'
import { appEndpoints } from './appEndpoints'
import { tellFailure } from './failure'
import { readStaticFile } from './staticFile'

const servers = useLocalServers()

it.each([
  ['a page of the Wi-Fi', '<html>Welcome</html>', '网络连接不稳定，请检查您的网络设置'],
  ['the reason why there is none', '{"code":404,"msg":"文件不存在"}', '文件不存在'],
])('tells the user of %s in place of a file', async (_, body, text) => {
  notices.toast = undefined
  onTestFinished(() => (notices.toast = undefined))
  servers.faults.next('/app/provinces.json', { body })
  // An unexpected success fails the test, because `tellFailure` handles only the rejection of
  // `readStaticFile`.
  await readStaticFile(appEndpoints.QuorvelProviceData).then(() => expect.fail(), tellFailure)
  expect(notices.toast).toBe(text)
})
