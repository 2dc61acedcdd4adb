import { withdrawStatus } from '@/api/withdrawal'

/** How a withdrawal looks in a list, and whether its workload is gone or has come back. */
interface Look {
  color: string
  sign: '-' | '+' | ''
}

const inWork: Look = { color: 'var(--color-high-text)', sign: '-' }
const looks: Readonly<Record<number, Look>> = {
  [withdrawStatus.applied]: inWork,
  [withdrawStatus.inWork]: inWork,
  [withdrawStatus.paid]: { color: 'var(--color-theme-text)', sign: '-' },
  [withdrawStatus.returned]: { color: 'var(--color-low-text)', sign: '+' },
}

export const lookOf = (status: number): Look => looks[status] ?? { color: 'var(--color-text)', sign: '' }
