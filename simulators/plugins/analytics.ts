/*
 * Answers the calls of three analytics plug-ins alike: success while the service choice is `ok`,
 * otherwise a network failure. The events themselves are not kept.
 */
import { failure, Simulator, success } from '../simulator'

export const analytics = new Simulator('统计', {
  service: { title: '统计服务', options: { ok: '正常', offline: '连不上' } },
})

for (const name of ['Orvo-YouMengDataEvent', 'Orvo-BaiduDataEvent', 'Orvo-TalkingDataEvent']) {
  analytics.plugin(name, {
    init: (_, answer) => answer(served()),
    eventTrigWithLabelAndParams: (_, answer) => answer(served()),
  })
}

function served() {
  return analytics.next.service === 'ok' ? success() : failure('网络不可用')
}
