import { expect, it, vi } from 'vitest'
import { eventually, openApp } from '../../../../testing/app'

const shown = () => eventually(() => new URL(document.querySelector('iframe')?.src ?? '').searchParams.get('v'))

it('loads a statement anew each time', async () => {
  vi.spyOn(process.stderr, 'write').mockReturnValue(true) // the test browser loads no frames and complains about each
  const versions: (string | null)[] = []
  for (let times = 0; times < 2; times++) {
    await openApp('/pages/my/setting/user-agreement/user-agreement')
    versions.push(await shown())
  }
  expect(new Set(versions).size).toBe(2)
  expect(versions.every((version) => Number(version) > 0 && Number(version) < 1)).toBe(true)
})
