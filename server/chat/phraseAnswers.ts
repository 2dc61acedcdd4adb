/*
 * Lists, adds and deletes a counselor's common phrases. Each counselor has an own list, which
 * starts with one personal phrase followed by the shared ones and is changed in place.
 */
import { chatDetail, type FastReply } from '@/api/chat'
import { userId } from '@/common/ids'
import type { LocalServers } from '../core/localServers'
import { refusalCode, refuse } from '../core/refuse'
import { perOwner } from '../world/collections'
import type { Counselor } from '../world/users'

const ofSystem = [
  '您好，请问有什么可以帮您？',
  '请按时监测血糖，并及时上传数据。',
  '低于3.9 mmol/L时请先吃糖，15分钟后复测。',
]
const ofCounselor = ['这周请测空腹和晚餐后两小时，我看看规律再为您调整方案。']

/**
 * The docid tells the two kinds apart: place 0 carries the counselor's number, and places 1 to 3
 * carry 0 as shared phrases.
 */
const phrasesOf = perOwner((counselor: Counselor, world): FastReply[] =>
  [...ofCounselor, ...ofSystem].map((dynr, place) => ({
    dybh: world.nextId(),
    dynr,
    docid: place < ofCounselor.length ? counselor.userNumber : userId(0),
  })),
)

/** A counselor's common phrases. */
export default function phrases({ main, world }: LocalServers) {
  main.counselors.on(chatDetail.FastReplyList, (_, counselor) => phrasesOf(counselor))
  main.counselors.on(chatDetail.SetFastReply, ({ ChatPhrase }, counselor) => {
    if (!ChatPhrase) refuse(refusalCode.refused, '常用语不能为空')
    // New phrases go to the front, so the latest is listed first.
    phrasesOf(counselor).unshift({ dybh: world.nextId(), dynr: ChatPhrase, docid: counselor.userNumber })
  })
  main.counselors.on(chatDetail.DelFastReply, ({ ChatPhraseID }, counselor) => {
    const phrases = phrasesOf(counselor)
    // A docid of 0 counts as false, so a shared phrase is never found and its deletion is refused
    // as if it did not exist.
    const place = phrases.findIndex(({ dybh, docid }) => dybh === Number(ChatPhraseID) && Number(docid))
    if (place < 0) refuse(refusalCode.refused, '常用语不存在')
    phrases.splice(place, 1)
  })
}
