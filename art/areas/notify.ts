import { spot, type Pictures } from '../draw.ts'

/** The kinds of notices on the message tab. */
export const shipped: Pictures = {
  'notify/jiaoyi.png': spot('wallet', 'amber'),
  'notify/wuliu.png': spot('truck', 'blue'),
  'notify/hudong.png': spot('flower', 'green'),
  'notify/tongzhi.png': spot('bell', 'red'),
}

/** Notices about what others do with the user's posts. */
export const remote: Pictures = {
  'app/img/notify/comment.png': spot('chat', 'green'),
  'app/img/notify/praise.png': spot('like', 'amber'),
  'app/img/notify/letter.png': spot('send', 'blue'),
}
