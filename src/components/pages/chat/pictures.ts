import { remote } from '@/common/assetsConfig'

export const chatPictures = {
  /** The assistant's head picture. */
  assistant: remote('/app/img/chat/assistant.png'),
  /** Beside "点我提问". */
  ask: remote('/app/img/chat/ask.png'),
} as const
