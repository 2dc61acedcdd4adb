import { loginEndpoints } from '@/api/login'
import { appEndpoints } from '@/common/appEndpoints'
import { getbbsUserId } from '@/common/storage'
import type { PluginResult } from '@/platform/plugins'
import { sampleAccounts } from '../../server/world/sampleAccounts'
import { ask, failure, pause, Simulator, success } from '../simulator'

export const weixin = new Simulator('微信', {
  installed: { title: '微信', options: { yes: '已安装', no: '未安装' } },
  launch: { title: '打开小程序', options: { ok: '成功', failed: '失败' } },
  visit: { title: '小程序页面', options: { ...ask, back: '返回应用', stay: '不再返回' } },
  login: {
    title: '微信登录',
    options: { ...ask, patient: '以患者登录', counselor: '以咨询师登录', newUser: '以新用户登录', stay: '不登录' },
  },
  share: { title: '分享到微信', options: { ...ask, shared: '分享成功', cancelled: '用户取消', failed: '分享失败' } },
})

weixin.plugin('Orvo-YouMengWeiXin', {
  isWeiXinInstalled: (_, answer) => answer(weixin.next.installed === 'yes' ? success() : failure('没有安装微信')),
  async launchMiniProgram({ path }: { path: string }, answer) {
    await pause(300)
    if (weixin.next.installed === 'no') return answer(failure('没有安装微信'))
    if (weixin.next.launch === 'failed') return answer(failure('打开小程序失败'))
    answer({ code: 'success', msg: 'launchSuccess' })
    const extraData = path.startsWith('pages/regist/regist') ? await logIn(path) : await visit(path)
    if (extraData !== undefined) answer({ code: 'success', msg: 'backFromMiniProgram', extraData })
  },
})

weixin.plugin('Orvo-YouMengShare', {
  async share({ title, content, href, miniProgramPath }: ShareRecord, answer) {
    answer(shareResults[await weixin.decide('share', [title, content, miniProgramPath || href])])
  },
})

interface ShareRecord {
  title: string
  content: string
  href: string
  miniProgramPath: string
}

const shareResults: Record<'shared' | 'cancelled' | 'failed', PluginResult> = {
  shared: success(),
  cancelled: failure('用户取消分享'),
  failed: failure('分享失败'),
}

/**
 * Opens the mini-program. Gives its answer, or nothing if the user stays there. A user who comes back from the article
 * about the WeChat account follows that account.
 */
async function visit(path: string): Promise<unknown> {
  if ((await weixin.decide('visit', [path])) === 'stay') return undefined
  if (path.startsWith('/pages/web/official-account-article/'))
    await fetch('/local/followers', { method: 'POST', body: JSON.stringify({ bbsUserId: getbbsUserId() }) })
  return {}
}

/** Logs the user in within the mini-program, and gives the new token to the app. */
async function logIn(path: string): Promise<string | undefined> {
  const account = await weixin.decide('login', [path])
  if (account === 'stay') return undefined
  const { VITE_QUORVEL_API_URL: main, VITE_QUORVEL_API_URL_NEW: newApi, VITE_GUEST_TOKEN: guest } = import.meta.env
  const loggedOut = await post(main + appEndpoints.RefreshToken, { version: '' }, guest)
  // The servers know WeChat's users in the same way as those of one-key login.
  return post(newApi + loginEndpoints.Uverify, { token: sampleAccounts[account].login, os: 'android' }, loggedOut)
}

/** Gives the new token, or an empty text if the server refuses. */
async function post(address: string, payload: object, token: string): Promise<string> {
  const response = await fetch(address, {
    method: 'POST',
    headers: { 'content-type': 'application/json', Token: token, Authorization: `Bearer ${token}` },
    body: JSON.stringify(payload),
  })
  const { data = '' } = (await response.json()) as { data?: string }
  return data
}
