import { sendHttp } from '@/platform/http'
import { withdrawPrivacyAgreement } from '@/platform/runtime'
import { startupEndpoints } from './startupEndpoints'
import { getItem, setItem } from './storage'

/** Holds the version of the privacy policy to which the user last agreed, as the file gave it. */
const versionKey = 'quorvelPrivacyVersion'

/** After the first agreement on this phone: notes which version it was given to. */
export async function setFirstInstallPrivacyVersion(): Promise<void> {
  const published = await readPublishedVersion()
  if (published) setItem(versionKey, published)
}

/** At every later start: a newer policy needs a new agreement, for which the next start asks. */
export async function checkPrivacyUpdate(): Promise<void> {
  const published = await readPublishedVersion()
  const agreed = getItem(versionKey)
  if (!published || (agreed && !(wholeNumber(published) > wholeNumber(agreed)))) return
  withdrawPrivacyAgreement()
  setItem(versionKey, published)
}

interface PrivacyFile {
  code?: number
  msg?: string
  data?: { privacyVersion?: number | string }
}

/** Nothing when the file cannot be read; the next start tries again. */
async function readPublishedVersion(): Promise<number | string | undefined> {
  try {
    const { data: file } = await sendHttp({ url: startupEndpoints.PrivacyManage })
    const { code, msg, data } = file as PrivacyFile
    if (code === 200) return data?.privacyVersion
    console.error('privacy version', msg)
  } catch (error) {
    console.error('privacy version', error)
  }
  return undefined
}

const wholeNumber = (version: unknown) => parseInt(String(version), 10)
