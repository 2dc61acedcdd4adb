/*
 * Fills a new world's chats with history by writing each message through `chats.add`, which also
 * keeps the unread counts. Messages are appended and not sorted, so every conversation is written
 * from its oldest day to its latest. Random draws set the times and choose the talks of the other
 * patients.
 */
import type { ChatMessage } from '@/common/chatTypes'
import { pictureAddress } from '../core/pictures'
import { daysWithCounselor } from '../patientGroup/care'
import { daysBefore } from '../world/times'
import type { User } from '../world/users'
import type { World } from '../world/world'
import { assistantAnswer } from './replies'
import type { Chat, Chats } from './chats'
import { messageType } from './messageType'

/**
 * A plain string stands for a text message; other types are given as objects.
 */
type Content = string | (Partial<ChatMessage> & Pick<ChatMessage, 'Type'>)

/** What patient and counselor said to each other on one day, in turn; the patient begins. */
const talks: readonly (readonly Content[])[] = [
  [
    '您好，我想从今天起好好测血糖，请多关照。',
    '您好，我是您的咨询师，控糖上有什么问题都可以在这里问我。',
    '好的，谢谢！',
  ],
  ['请问一天要测几次血糖？', '这周先测空腹和晚餐后两小时，连着测七天，我看看规律再调整。', '明白了。'],
  [
    '昨天晚餐后的血糖有点高，要紧吗？',
    '高一点不用慌。晚上主食大概吃多少？',
    '一大碗米饭。',
    '先减到半碗，换一部分杂粮饭，多吃点青菜，过三天再看。',
  ],
  [
    { Type: messageType.picture, FileUrl: pictureAddress('今天的午餐', 600, 600) },
    '搭配得不错。下次可以先吃菜和肉，最后再吃主食。',
    '原来顺序也有讲究，记住了。',
  ],
  [
    '这两天早上起来有点头晕。',
    '头晕的时候测过血糖吗？',
    '没有，光顾着躺着了。',
    '下次头晕、出汗或者心慌，请马上测一次。低于3.9就先吃几块糖，十五分钟后复测，再告诉我。',
    '好的，糖我已经放在床头了。',
  ],
  [
    '昨天晚饭后散步四十分钟，回来一测，血糖降下来了。',
    '很好！运动前后都测一次，心里更有数。',
    { Type: messageType.voice, FileUrl: '/static/chat/message.mp3', FileDescribe: 2 },
    '听到了，您继续保持。',
  ],
  [
    '我的试纸快用完了，还是买原来那种吗？',
    '对，型号和血糖仪一致就行，在商城里一搜就有。',
    '找到了，先放进购物车，谢谢。',
    { Type: messageType.glucoseProgramme, Title: '控糖方案', ExtraId: 1, Describe: '您有新的控糖方案,请注意查看' },
  ],
  ['方案看到了，这周开始照着测。', '好的。有不方便的时间段随时告诉我，我们再调整。'],
]

/** About the dangerously low reading that the sample patient had on the day before. */
const lastTalk: readonly Content[] = [
  '方案看到了，这周开始照着测。昨天午饭前测出来低血糖，吃了几块糖，一刻钟后就好了。',
  '处理得很对。这几天每餐饭前都测一下，再低于3.9马上告诉我，我们把餐前的胰岛素减一点。',
]

/**
 * Each matches a pattern of the assistant's, the first by 多少 and 正常, the second by 水果, so neither
 * gets the general answer.
 */
const questions = ['空腹血糖多少算正常？', '糖尿病人可以吃水果吗？']
const patientsWithTalks = 40
const talksADay = 3

/** A long conversation for the sample patient, a short one for many others, and a group chat. */
export function addSampleChats(chats: Chats, world: World) {
  const patient = world.users.sample('patient')
  const counselor = world.users.sample('counselor')
  // Also narrows both types to patient and counselor for the calls below.
  if (patient.role !== '3' || counselor.role !== '1') return
  const random = world.random('chats')
  const today = world.now()

  // Even turns belong to the first speaker, odd ones to the second. Whoever speaks has read
  // everything, so only messages after a member's own last one stay unread.
  const write = (chat: Chat, speakers: readonly [User, User], contents: readonly Content[], daysAgo: number) => {
    let at = daysBefore(today, daysAgo, random.whole(8, 20), random.whole(0, 30))
    for (const [turn, content] of contents.entries()) {
      chats.add(
        chat,
        speakers[turn % 2 ? 1 : 0],
        typeof content === 'string' ? { Type: messageType.text, Content: content } : content,
        at,
      )
      // The step is always forward, which keeps a talk in order of time.
      at = new Date(at.getTime() + random.whole(40, 600) * 1000)
    }
  }

  const long = chats.between(patient.id, counselor.id)
  const said = [...talks.slice(0, -1), lastTalk]
  // With eight talks the days run 15, 13, 11 and so on down to 1. The counselor has the last word,
  // which leaves the patient one unread message.
  for (const [index, talk] of said.entries()) write(long, [patient, counselor], talk, (said.length - index) * 2 - 1)

  // Forty patients at three a day reach back 14 days, as 1 + floor(39 / 3) shows. Only patients
  // with more than 40 / 3 days with the counselor qualify, so no talk is older than that bond.
  const others = world.users
    .patientsOf(counselor)
    .filter((other) => other !== patient && daysWithCounselor(other) > patientsWithTalks / talksADay)
    .slice(0, patientsWithTalks)
  for (const [index, other] of others.entries()) {
    const chat = chats.between(other.id, counselor.id)
    write(chat, [other, counselor], random.pick(talks), 1 + Math.floor(index / talksADay))
    // Only the first five conversations can keep unread messages.
    if (index >= 5) chat.unreadBy.clear()
  }

  // Both turns carry the patient as sender; the message type tells the answer from the question.
  const assistant = chats.withAssistant(patient.id)
  for (const [index, question] of questions.entries()) {
    write(
      assistant,
      [patient, patient],
      [question, { Type: messageType.assistantAnswer, Content: assistantAnswer(question) }],
      3 - index,
    )
  }
  // The writing counted these messages as unread for the assistant's id.
  assistant.unreadBy.clear()

  // Uses `start`, because `between` passes over groups. `patientId` ties membership to the
  // patient's present counselor.
  const group = chats.start([counselor.id, patient.id], {
    id: 6001,
    name: `${patient.name}的控糖小组`,
    intro: '咨询师和智能助手一起陪您控糖',
    patientId: patient.id,
  })
  write(group, [patient, counselor], ['以后在这个群里问也可以吗？', '可以的，我和智能助手都在。'], 2)
}
