import { expect, it, vi } from 'vitest'
import { isPrivacyAgreed, recordPrivacyAgreement } from '@/platform/runtime'
import { useLocalServers } from '../../testing/localServers'
import { checkPrivacyUpdate, setFirstInstallPrivacyVersion } from './privacyManage'
import { getItem, setItem } from './storage'

const servers = useLocalServers()
const path = '/app/3.3.0/privacyManage.json'
const publish = (file: object) => servers.faults.next(path, { body: JSON.stringify(file) })
const version = (privacyVersion: unknown) => ({ code: 200, data: { privacyVersion } })
const state = () => [isPrivacyAgreed(), getItem('quorvelPrivacyVersion')]

it('notes the version of the first agreement and leaves the agreement in place', async () => {
  recordPrivacyAgreement()
  publish(version(4))
  await setFirstInstallPrivacyVersion()
  expect(state()).toEqual([true, 4])
})

it.each([
  ['3', version(4), [false, 4]],
  [9, version('10'), [false, '10']],
  [4, version(4), [true, 4]],
  [4, version(3), [true, 4]],
  ['', version(4), [false, 4]],
  [0, version(4), [false, 4]],
  [4, version('soon'), [true, 4]],
  [4, { code: 500, msg: '维护中', data: { privacyVersion: 9 } }, [true, 4]],
  ['', { code: 200, data: {} }, [true, '']],
])('agreed to %j, published %j', async (agreed, file, expected) => {
  vi.spyOn(console, 'error').mockReturnValue()
  recordPrivacyAgreement()
  setItem('quorvelPrivacyVersion', agreed)
  publish(file)
  await checkPrivacyUpdate()
  expect(state()).toEqual(expected)
})

it('changes nothing without the file, and asks the same address again', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  recordPrivacyAgreement()
  servers.faults.next(path, { offline: true })
  servers.faults.next(path, { body: '<html>' })
  await checkPrivacyUpdate()
  await checkPrivacyUpdate()
  expect(state()).toEqual([true, ''])
  const [first, second] = servers.sentTo(path)
  expect(first).toEqual({ v: expect.stringMatching(/^0\.\d+$/) })
  expect(second).toEqual(first)
  expect(servers.requests[0]?.headers.get('Token')).toBeNull()
})
