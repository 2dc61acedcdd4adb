import { appEndpoints } from '@/common/appEndpoints'
import { RequestFailure } from '@/common/failure'
import * as toast from '@/common/toast'
import { sendHttp } from '@/platform/http'
import { useLoaded } from './useLoaded'

interface Province {
  province: string
  /** Names of its cities. */
  citys: string[]
}

/** The provinces with their cities, from the file that the company keeps for all its apps. */
export const useProvinces = () => useLoaded(loadProvinces)

async function loadProvinces(): Promise<Province[]> {
  const { data } = await sendHttp({ url: `${appEndpoints.QuorvelProviceData}?v=${Math.random()}` })
  const { code, msg: text = '', data: provinces } = (data || {}) as { code?: number; msg?: string; data?: Province[] }
  if (code === 200 && Array.isArray(provinces)) return provinces
  toast.show(text)
  throw new RequestFailure('refused', 'The file of provinces is not valid', { text, isTold: true })
}
