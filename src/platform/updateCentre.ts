import { sendHttp } from './http'
import { appVersions } from './runtime'
import { platformName } from './system'

/** What the update centre says about a newer version. */
export interface UpdateResult {
  /** Above 0: there is one (102: of the native shell); 0: none; below 0: the check failed. */
  code: number
  message?: string
  /** The update is installed without asking the user. */
  is_silently?: boolean
  /** The package: after a start-up check a name in the cloud file store, else an address. */
  url?: string
  /** The address of the package's signature. The app itself adds it for the upgrade prompt. */
  signatureUrl?: string
  platform?: string
  type?: string
  contents?: string
}

export interface UpdateAnswer {
  result?: UpdateResult
}

export async function checkStartUpdate(): Promise<UpdateAnswer> {
  return ask<UpdateAnswer>('/start', { ...(await appVersions()), platform: platformName() })
}

export async function checkNativeUpdate(): Promise<UpdateAnswer> {
  return ask<UpdateAnswer>('/native', { ...(await appVersions()), platform: platformName() })
}

/** Gives addresses of files in the cloud file store, in the order of their names. They work for a short time. */
export async function temporaryFileUrls(names: readonly string[]): Promise<{ tempFileURL: string }[]> {
  const { fileList } = await ask<{ fileList: { tempFileURL: string }[] }>('/files', { fileList: names })
  return fileList
}

async function ask<Answer>(path: string, data: object): Promise<Answer> {
  const url = import.meta.env.VITE_UPDATE_CENTRE_URL + path
  const { statusCode, data: answer, errMsg } = await sendHttp({ url, method: 'POST', data })
  if (statusCode !== 200) throw new Error(errMsg)
  // The login page of a hotel's Wi-Fi comes with a success status.
  if (typeof answer !== 'object' || answer === null) throw new Error('网络连接不稳定，请检查您的网络设置')
  return answer as Answer
}
