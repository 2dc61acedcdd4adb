import { canInstall } from '@/platform/resourcePackage'
import { checkNativeUpdate } from '@/platform/updateCentre'
import * as loading from './loading'
import * as toast from './toast'
import { isPackage, offerUpdate } from './update'

/** The answer's code for a new version of the native shell. */
const newShell = 102

/** The check that a user asks for; its outcome is told to the user. */
export async function updateNative(): Promise<void> {
  try {
    const { result } = await loading.show('检查更新...', checkNativeUpdate())
    if (!result) return
    if (result.code < 0) throw new Error(result.message)
    const { url = '' } = result
    if (result.code === newShell && (!isPackage(url) || (await canInstall(url)))) offerUpdate(result)
    else toast.show('已经是最新版本')
  } catch (error) {
    console.error('updateNative', error)
    toast.show((error as Error).message)
  }
}
