/*
 * Runs sign-ins against the local servers on three consecutive days by moving the clock, and
 * checks the points, the refusal of a repeat and the record of a month.
 */
import { expect, it, vi } from 'vitest'
import { signEndpoints } from '@/api/sign'
import { taskEndpoints } from '@/api/task'
import { post } from '@/common/request'
import { useLocalServers } from '../../testing/localServers'

const servers = useLocalServers()

it("gives the points of a day once, and a day ends at China's midnight", async () => {
  servers.signIn('newUser')
  const pointsNow = async () => (await post(taskEndpoints.getUserScore)).integral
  const before = await pointsNow()

  // In China, eight hours ahead of UTC, this is 23:59:59 on 5 March; the next clock setting, one
  // second later, is already 6 March.
  vi.setSystemTime(new Date('2024-03-05T15:59:59Z'))
  expect(await post(signEndpoints.UserSigned)).toBe(10)
  await expect(post(signEndpoints.UserSigned)).rejects.toMatchObject({ kind: 'refused' })
  expect(await post(signEndpoints.CheckUserSignedStatus)).toBe(true)

  vi.setSystemTime(new Date('2024-03-05T16:00:00Z'))
  expect(await post(signEndpoints.CheckUserSignedStatus)).toBe(false)
  expect(await post(signEndpoints.UserSigned)).toBe(10)
  vi.setSystemTime(new Date('2024-03-06T16:00:00Z'))
  // 5 and 6 March make a streak of two, so the third day brings 10 + 5.
  expect(await post(taskEndpoints.GetTodayUserSignedIntegral), 'the third day in a row').toBe(15)
  expect(await post(signEndpoints.UserSigned)).toBe(15)

  expect(await pointsNow()).toBe(before + 35)
  expect(await post(signEndpoints.SignRecord, { start: '2024-3' })).toEqual([5, 6, 7])
  expect(await post(signEndpoints.SignRecord, { start: '2024-2' })).toEqual([])
})
