import { followUpReportEndpoints } from '@/api/followUpReport'
import type { LocalServers } from '../core/localServers'
import { templates } from './data'

/** The questionnaires with which counselors follow their patients up. */
export default function followUpReport({ main }: LocalServers) {
  main.counselors.onGet(followUpReportEndpoints.GetReportList, ({ pageIndex, pageSize }) => {
    const start = (Number(pageIndex) - 1) * Number(pageSize)
    return templates.slice(start, start + Number(pageSize))
  })
}
