import { accountEndpoints } from '@/api/account'
import { mayBeDone, RequestFailure } from '@/common/failure'
import { hex_md5 } from '@/common/hexMd5'
import { postNew } from '@/common/request'
import * as toast from '@/common/toast'
import { useAction } from '@/mixin/useAction'
import { useScreen } from '@/platform/page'

/** Changes the password; `oldPwd` is empty for an account that has none. */
export function usePasswordChange(model: { oldPwd: string; password: string }) {
  const screen = useScreen()
  /** The new password of a try whose answer was lost. It may already be valid, so it is tried as the old one. */
  let unsure: string | undefined

  return useAction(async () => {
    const change = hex_md5(model.password)
    try {
      await postNew(accountEndpoints.ChangePwd, { old: hex_md5(model.oldPwd), change })
    } catch (failure) {
      if (mayBeDone(failure)) unsure = change
      const isRefused = failure instanceof RequestFailure && failure.kind === 'refused'
      if (!isRefused || !unsure) throw failure
      await postNew(accountEndpoints.ChangePwd, { old: unsure, change })
    }
    toast.show('修改密码成功')
    screen.close()
  })
}
