/*
 * Checks how the subjects' files are gathered and what happens when one is broken, and also which
 * patients a request may name. Files pass through two stages, loading in `contributions` and
 * running in `useEach`; a failure in either goes to the shared map `brokenFiles` and to the
 * console. The tests replace `console.error` to count and read these reports.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { userId } from '@/common/ids'
import { families } from './families'
import { Routes } from './family'
import { createLocalServers } from './localServers'
import { patientFor } from './patientFor'
import { brokenFiles, contributions, useEach } from './subjects'

// The map belongs to the module and outlives a test; a file reported in one test would otherwise
// appear in the next one's list.
afterEach(() => brokenFiles.clear())

it('loads what every subject contributes', () => {
  createLocalServers()
  expect([...brokenFiles]).toEqual([])
})

it('goes on without a file that does not load or fails', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  // "torn" fails while it loads, "odd" loads but fails when it is called. Both must end in the
  // same report without stopping "sound".
  const parts = await contributions({
    '../torn/answers.ts': () => Promise.reject(new SyntaxError('torn')),
    '../odd/answers.ts': async () => () => {
      throw new Error('odd')
    },
    '../sound/answers.ts': async () => () => undefined,
  })
  const used: string[] = []
  useEach(parts, (register, path) => {
    register()
    // Reached only if `register` did not throw, so the list holds just the files that worked.
    used.push(path)
  })
  expect(used).toEqual(['../sound/answers.ts'])
  expect(logged.mock.calls.map(([text]) => text)).toEqual([
    'server/torn/answers.ts is left out:',
    'server/odd/answers.ts is left out:',
  ])
})

it('tells both files when two answer one endpoint, and answers neither way', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  const routes = new Routes()
  const answer = (data: string) =>
    ({ family: families.main, method: 'GET', admits: 'anyone', isUpload: false, handler: () => data }) as const
  // The first file answers as usual, and the second makes the path a conflict that throws when
  // asked. The third round has no file: its answer replaces the conflict without a new report, so
  // the log still counts one.
  for (const file of ['../a/answers.ts', '../b/answers.ts', undefined]) {
    routes.file = file
    routes.add('/path', answer(String(file)))
    const ask = () => routes.get('/path')?.handler({}, undefined, {} as never)
    if (file === '../b/answers.ts')
      expect(ask).toThrow('/path is answered by server/a/answers.ts and by server/b/answers.ts')
    else expect(ask()).toBe(String(file))
  }
  expect([[...brokenFiles.keys()], logged.mock.calls.length]).toEqual([['../b/answers.ts'], 1])
})

it('lets a request speak of the patients in its care only, and of one at a time', () => {
  const { users } = createLocalServers().world
  const [patient, counselor, stranger] = (['patient', 'counselor', 'newUser'] as const).map((name) =>
    users.sample(name),
  )
  const other = users.sample('patientWithoutPhone')
  if (!patient || !counselor || !stranger) throw new Error('no people')
  const { id: BbsuserId, userNumber: UserId } = patient

  expect(patientFor(counselor, { BbsuserId })).toBe(patient)
  // The user number may also come as text, and both ids may be given if they belong to one person.
  expect(patientFor(counselor, { BbsuserId, UserId: userId(String(UserId)) })).toBe(patient)
  expect(patientFor(patient, { UserId: userId('') })).toBe(patient)
  // In turn: ids of two different people, a community id passed as a user number, someone outside
  // the counselor's care, a counselor naming nobody, and a new user naming someone else.
  for (const refused of [
    () => patientFor(counselor, { BbsuserId, UserId: other.userNumber }),
    () => patientFor(counselor, { UserId: userId(BbsuserId) }),
    () => patientFor(counselor, { BbsuserId: stranger.id }),
    () => patientFor(counselor, {}),
    () => patientFor(stranger, { BbsuserId }),
  ])
    expect(refused).toThrow('无权查看该患者的资料')
})
