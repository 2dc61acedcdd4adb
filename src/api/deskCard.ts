import { endpoint } from '@/common/endpoint'
import { type Row, rowOf, texts } from './answers'

/** A printed card with the counselor's code, which is sent to them. */
export interface DeskCardApplication {
  receiver_name: string
  receiver_mobile: string
  /** Province, city, district. */
  sheng: string
  shi: string
  qu: string
  receiver_address: string
  created_at: string
}

const readApplication = (row: Row): DeskCardApplication => ({
  ...texts(row, 'receiver_name', 'receiver_mobile', 'sheng', 'shi', 'qu', 'receiver_address'),
  ...texts(row, 'created_at'),
})

export const deskCardEndpoints = {
  /** `area` joins the names of province, city and district by commas. */
  create: endpoint.post<{ area: string; name: string; mobile: string; address: string }, void>('/ZhuoPai/create/2.9.3'),
  /** null while no card is being made. */
  getReviewing: endpoint.post<void, DeskCardApplication | null>('/ZhuoPai/getReviewing/2.9.3', (answer) =>
    answer ? readApplication(rowOf(answer)) : null,
  ),
}
