/*
 * Lets a patient sign in and three friends help, then checks that the gains stop at the limit of
 * the day and that a new day starts from nothing.
 */
import { expect, it, vi } from 'vitest'
import { signFissionEndpoints as endpoints } from '@/api/signFission'
import { get, post } from '@/common/request'
import { useLocalServers } from '../../testing/localServers'

const servers = useLocalServers()
const client = 'app'

it('counts the own sign-in and the help of each friend once a day, up to what the day can bring', async () => {
  const { id } = servers.world.users.sample('patient')
  // Signs the patient in again before reading, because the loop below leaves a friend as the
  // current user.
  const own = async () => {
    servers.signIn('patient')
    return get(endpoints.xty, { client })
  }
  const before = await own()
  expect(await post(endpoints.sign, { client })).toBe(2)
  await expect(post(endpoints.sign, { client })).rejects.toMatchObject({ text: '今日已经签到' })
  await expect(post(endpoints.setSpeed, { id })).rejects.toMatchObject({ text: '自己不能帮自己签到' })

  const gains = []
  for (const friend of ['newUser', 'counselor', 'counselorUnderReview'] as const) {
    servers.signIn(friend)
    gains.push(await post(endpoints.setSpeed, { id }))
    await expect(post(endpoints.setSpeed, { id })).rejects.toMatchObject({ kind: 'refused' })
    expect(await get(endpoints.speed, { id })).toMatchObject({ is_speed: true })
  }
  // A friend's help counts 3, but after 2 + 3 + 3 = 8 only 2 are left of the day's 10.
  expect(gains).toEqual([3, 3, 2])

  const after = await own()
  expect(after.today).toEqual({ current: 10, total: 10, is_sign: true })
  expect(after.userprogress.current).toBe(before.userprogress.current + 10)
  // This is midnight in China, so another day begins.
  vi.setSystemTime(new Date('2024-03-05T16:00:00Z'))
  expect((await own()).today).toEqual({ current: 0, total: 10, is_sign: false })
})
