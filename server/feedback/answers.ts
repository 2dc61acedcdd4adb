/*
 * Takes in users' feedback and keeps it in one list per world, which `feedbackOf` also opens to
 * other modules.
 */
import { FeedbackInfo, type FeedbackRecord } from '@/api/feedback'
import { sameId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { perWorld } from '../world/collections'

export const feedbackOf = perWorld((): FeedbackRecord[] => [])

export default function feedback({ main, world }: LocalServers) {
  // The outer `fkxx` is JSON text of a whole record, whose own `fkxx` holds the words.
  main.on(FeedbackInfo, ({ fkxx }, user) => {
    const record = JSON.parse(fkxx) as FeedbackRecord
    if (!sameId(record.yhbh, user.id)) refuse(refusalCode.refused, '用户信息不正确')
    // Blanks alone are refused, yet they count towards the 400.
    if (!record.fkxx.trim() || record.fkxx.length > 400) refuse(refusalCode.refused, '反馈内容不正确')
    feedbackOf(world).push(record)
  })
}
