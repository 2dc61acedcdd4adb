import { endpoint } from '@/common/endpoint'

/** How far the review of a counselor's application has come. */
export interface CounselorReviewState {
  /** 0 no application, 1 and 4 under review, 2 and 5 approved, 3 and 6 refused. */
  state: number
  /** The reviewer's reason. */
  remark: string
  /** The state in words for the user. */
  msg: string
}

export const isRefused = ({ state }: CounselorReviewState): boolean => state === 3 || state === 6

/** The registration of counselors. */
export const registCounselor = {
  CertReviewProgress: endpoint.post<{ mobile: string }, CounselorReviewState>(
    '/RegisterDoctor/CertReviewProgress/2.9.3',
  ),
}
