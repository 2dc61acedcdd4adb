/*
 * Supplies ready-made replies for people and for the assistant. Nothing is remembered here: the
 * caller's number or the question alone decides the text.
 */
import type { User } from '../world/users'

const repliesOf: Record<User['role'], readonly string[]> = {
  1: [
    '收到，我先看一下您最近的血糖记录。',
    '好的，您继续按现在的方案测，有变化随时告诉我。',
    '明白了。饭后两小时再测一次，把结果告诉我。',
    '不用着急，我们先观察三天再决定要不要调整。',
  ],
  3: ['好的，谢谢您！', '知道了，我今晚记得测。', '这两天空腹都在6点多，感觉还不错。', '收到，我照您说的做。'],
}

/** The reply of somebody who has never been online. Each message gets the next one. */
export function replyOf({ role }: User, time: number): string {
  const replies = repliesOf[role]
  // The remainder starts the list over: with four replies, `time` 5 gives index 1, the second one.
  return replies[time % replies.length] ?? ''
}

/**
 * The first match wins, so order matters: a question with both 头晕 and 吃 gets the advice on low
 * glucose, not the one on food.
 */
const answers: readonly (readonly [about: RegExp, answer: string])[] = [
  [
    /低血糖|头晕|出汗|心慌|手抖/,
    '这些可能是低血糖的表现，请先测一次血糖。低于3.9 mmol/L时，马上吃15克左右的糖，比如几块方糖或半杯果汁，15分钟后复测。经常出现时，请尽快联系您的咨询师或医生。',
  ],
  [
    /水果|吃|饭|饮食|喝/,
    '血糖平稳时可以吃水果，放在两餐之间，一次一个拳头大小，优先选苹果、柚子、草莓这类。正餐先吃蔬菜和肉，最后吃主食，并留意饭后两小时的血糖。',
  ],
  [
    /运动|散步|走路|锻炼/,
    '饭后一小时左右开始运动比较合适，比如快走30分钟。运动前后各测一次血糖，随身带几块糖；血糖低于5.6或高于16.7 mmol/L时先不要运动。',
  ],
  [
    /正常|多少|范围|标准/,
    '多数成人糖尿病患者的控制目标是空腹4.4～7.0 mmol/L、非空腹低于10.0 mmol/L。每个人的目标不同，请以咨询师为您设定的为准。',
  ],
]

/**
 * A question that matches no pattern, even an empty one, gets the general answer.
 */
export function assistantAnswer(question: string): string {
  return (
    answers.find(([about]) => about.test(question))?.[1]
    ?? '我可以回答饮食、运动、血糖监测方面的常见问题。您的情况如果涉及用药，请直接问您的咨询师或医生。'
  )
}
