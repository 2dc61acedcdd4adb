import { checkLogin } from '@/common/loginUtil'
import { Cancelled } from '@/platform/cancelled'

/** Ends once the user is logged in, for what would be refused to a guest. */
export const untilLogin = (): Promise<void> =>
  new Promise((resolve, reject) => checkLogin({ success: resolve, fail: () => reject(new Cancelled()) }))
