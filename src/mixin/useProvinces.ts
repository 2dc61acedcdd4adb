import { appEndpoints } from '@/common/appEndpoints'
import { readStaticFile } from '@/common/staticFile'
import { useLoaded } from './useLoaded'

interface Province {
  province: string
  /** Names of its cities. */
  citys: string[]
}

/** The provinces with their cities, from the file that the company keeps for all its apps. */
export const useProvinces = () =>
  useLoaded(async () => {
    const provinces = await readStaticFile(appEndpoints.QuorvelProviceData)
    return Array.isArray(provinces) ? (provinces as Province[]) : undefined
  })
