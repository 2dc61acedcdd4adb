import { reactive } from 'vue'
import type { DeepLink } from '@/nativeplugins/youMengLinkPlugin'
import type { PushEvent, PushMessage } from '@/nativeplugins/youMengPushPlugin'
import type { PluginResult } from '@/platform/plugins'
import { failure, isIos, Simulator, success } from '../simulator'

type Answer = (result: PluginResult) => void
interface Alias {
  bbsUserId: string
}

/** The aliases and tags that the app has registered at the push service. */
export const registration = reactive({ aliases: new Set<string>(), tags: new Set<string>() })

/** The message and the link that started the app. */
export const startedBy: { push?: PushMessage; link?: DeepLink } = {}

const pushListeners = new Set<Answer>()
const linkListeners = new Set<Answer>()

export const push = new Simulator('推送', {
  service: { title: '推送服务', options: { ok: '正常', offline: '连不上' } },
  channel: { title: '安装渠道', options: { official: '官网', huawei: '华为应用市场', xiaomi: '小米应用商店' } },
})

push.onReset = forget

push.plugin('Orvo-YouMengPush', {
  init: (_, answer) => answer(served()),
  addAlias: ({ bbsUserId }: Alias, answer) => answer(served(() => registration.aliases.add(bbsUserId))),
  setAlias: ({ bbsUserId }: Alias, answer) => answer(served(() => (registration.aliases = new Set([bbsUserId])))),
  deleteAlias: ({ bbsUserId }: Alias, answer) => answer(served(() => registration.aliases.delete(bbsUserId))),
  addTags: ({ tags }: { tags: string[] }, answer) =>
    answer(served(() => tags.forEach((tag) => registration.tags.add(tag)))),
  getNewPushMessage: (_, answer) => answer(success(startedBy.push && pushEvent(startedBy.push, 'click'))),
  addPushEventListener: (_, answer) => pushListeners.add(answer),
  getAppChannel: (_, answer) => answer(success(push.next.channel)),
})

push.plugin('Orvo-YouMengLink', {
  getNewLinkMessage: (_, answer) => answer(success(startedBy.link)),
  addLinkEventListener: (_, answer) => linkListeners.add(answer),
})

/** Delivers a push message. "click" means that the user has tapped its notification. */
export function sendPush(message: PushMessage, eventType: 'click' | 'receive' = 'click') {
  for (const answer of pushListeners) answer(success(pushEvent(message, eventType)))
}

export function openLink(link: DeepLink) {
  for (const answer of linkListeners) answer(success(link))
}

/** Android passes the event as JSON text with the message in `extra`. iOS passes the message itself as a record. */
function pushEvent(message: PushMessage, event_type: string): PushEvent | string {
  return isIos() ? { ...message, event_type } : JSON.stringify({ event_type, extra: message } satisfies PushEvent)
}

function served(change: () => unknown = () => {}): PluginResult {
  if (push.next.service === 'offline') return failure('网络不可用')
  change()
  return success()
}

function forget() {
  registration.aliases.clear()
  registration.tags.clear()
  pushListeners.clear()
  linkListeners.clear()
  delete startedBy.push
  delete startedBy.link
}
