import { refusalCode, refuse } from '../core/refuse'
import { md5 } from '../core/md5'
import { perOwner } from '../world/collections'
import { type User, worldOf } from '../world/users'

const triesAllowed = 5
const lockedForMs = 10 * 60_000

const wrongTriesOf = perOwner((_: User) => ({ count: 0, lastAt: 0 }))

/** Refuses a wrong password, and any after several wrong ones. An account without a password has the empty one. */
export function checkPassword(user: User, digest: string, refusal: string): void {
  const wrong = wrongTriesOf(user)
  const now = worldOf(user).now().getTime()
  if (now - wrong.lastAt > lockedForMs) wrong.count = 0
  if (wrong.count >= triesAllowed) refuse(refusalCode.refused, '密码错误次数过多，请10分钟后再试')
  if (digest === (user.passwordDigest ?? md5(''))) {
    wrong.count = 0
    return
  }
  Object.assign(wrong, { count: wrong.count + 1, lastAt: now })
  refuse(refusalCode.refused, refusal)
}

/** A new password also ends the lock that follows several wrong ones. */
export function setPassword(user: User, digest: string): void {
  if (!/^[\da-f]{32}$/.test(digest) || digest === md5('')) refuse(refusalCode.refused, '密码格式不正确')
  user.passwordDigest = digest
  wrongTriesOf(user).count = 0
}
