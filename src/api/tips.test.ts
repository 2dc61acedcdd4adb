/*
 * Runs `getTips` against local servers, first with their usual list, then with one answer replaced
 * by a web page.
 */
import { expect, it } from 'vitest'
import { useLocalServers } from '../../testing/localServers'
import { getTips } from './tips'

const servers = useLocalServers()

it('does not take a page of the Wi-Fi for an empty list', async () => {
  expect((await getTips())?.length).toBeGreaterThan(0)
  servers.faults.next('/app/img/tips.json', { body: '<html>Welcome</html>' })
  expect(await getTips()).toBeUndefined()
})
