import { endpoint } from '@/common/endpoint'
import { countOf, isSet, numbers, rowOf, texts } from './answers'

/** How far a user has come in this year's activity for signing in. */
interface YearSignProgress {
  /** The activity runs. */
  showAcvive: boolean
  title: string
  /** Its first and last day. */
  start: string
  end: string
  content: string
  /** Days that the user has signed, and days that the award needs. */
  userSign: number
  totalProgress: number
}

/** The answer of `getActiveAwardState` when the award waits to be claimed. */
export const awardIsReady = 2

/** The activity of one year, which its paths name. */
export const yearSignEndpoints = {
  getAwardProgress: endpoint.get<void, YearSignProgress>('/Temporary/2023/yearsign/getAwardProgress', (answer) => {
    const row = rowOf(answer)
    return {
      showAcvive: isSet(row.showAcvive),
      ...texts(row, 'title', 'start', 'end', 'content'),
      ...numbers(row, 'userSign', 'totalProgress'),
    }
  }),
  getActiveAwardState: endpoint.get<void, number>('/Temporary/2023/yearsign/getActiveAwardState', countOf),
  /** Claims the award, although it is a GET. So it is sent once for each tap, and never repeated by itself. */
  getAward: endpoint.get('/Temporary/2023/yearsign/getAward'),
}
