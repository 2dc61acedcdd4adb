import { endpoint } from '@/common/endpoint'
import type { BbsuserId, Numeric } from '@/common/ids'
import { numbers, type Row, rowOf, rowsOf, texts } from './answers'

export interface Medal {
  id: number
  title: string
  /** Address of the picture. */
  img: string
  description: string
  /** When it was won; empty until then. */
  haveDate: string
  /** The action of its button, which `common/serverAction.ts` reads; empty for no button. */
  script: string
}

const readMedal = (row: Row): Medal => ({
  ...row,
  ...numbers(row, 'id'),
  ...texts(row, 'title', 'img', 'description', 'haveDate', 'script'),
})
const readMedals = (answer: unknown): Medal[] => rowsOf(answer).map(readMedal)

/** Medals of a user; `appversion` is the version of the resources. */
export const medal = {
  /** The medals that are shown beside the user's own name. */
  getYearMedal: endpoint.getNew<{ appversion: string }, Medal[]>('/UserMedal/getYearMedal', readMedals),
  /** All medals of the logged-in user. */
  getUserMedalWall: endpoint.getNew<{ appversion: string }, Medal[]>('/UserMedal/getUserMedalWall', readMedals),
  /** All medals of a counselor. */
  getMedalWall: endpoint.getNew<{ appversion: string; bbsid: Numeric<BbsuserId> }, Medal[]>(
    '/UserMedal/getMedalWall',
    readMedals,
  ),
  /** `bbsid` is 0 for the user's own. */
  getMedalInfo: endpoint.getNew<{ id: number; appversion: string; bbsid: Numeric<BbsuserId> | 0 }, Medal>(
    '/UserMedal/getMedalInfo',
    (answer) => readMedal(rowOf(answer)),
  ),
}
