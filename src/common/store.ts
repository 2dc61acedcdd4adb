import type { AnswerOf } from './endpoint'
import { RequestFailure } from './failure'
import { guideEndpoints } from './guideEndpoints'
import { type AdminUserId, adminUserId } from './ids'
import * as storage from './storage'

const cacheKey = 'doc_admin_userid'
type GuideInfo = typeof guideEndpoints.QUORVELGetGuideInfo

type Post = (endpoint: GuideInfo) => Promise<AnswerOf<GuideInfo>>

/** The questions under way, by the account for which they are. */
const asked = new Map<string, Promise<AdminUserId & string>>()

/** The user id under which the store server knows the counselor; `post` is that of the request layer. */
export async function getMyAdminId(post: Post): Promise<AdminUserId & string> {
  const cached = storage.getItem(cacheKey)
  if (!storage.checkEmpty(cached)) return adminUserId(String(cached))

  const account = storage.getAccount()
  const id = asked.get(account) ?? fetchAdminId(post, account).finally(() => asked.delete(account))
  asked.set(account, id)
  return id
}

async function fetchAdminId(post: Post, account: string): Promise<AdminUserId & string> {
  const counselors = await post(guideEndpoints.QUORVELGetGuideInfo)
  const userId = counselors?.[0]?.userId
  const isSameUser = storage.getAccount() === account // the next user must not work in this user's name
  if (storage.checkEmpty(userId) || !isSameUser) throw new RequestFailure('unsent', '没有获取到咨询师信息')
  storage.setItem(cacheKey, String(userId))
  return adminUserId(String(userId))
}
