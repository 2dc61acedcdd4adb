/*
 * Stands in for the scanner, the live broadcast and the video upload. Scanning and broadcasting
 * wait for `decide` to settle the outcome, while the upload reads its choice directly and reports
 * progress through the same callback before the final answer.
 */
import { spareMeterNumbers } from '../../server/world/sampleAccounts'
import { ask, failure, pause, Simulator, success } from '../simulator'

type MeterNumber = (typeof spareMeterNumbers)[number]
/**
 * The number is the key of its option, so the chosen outcome is itself the text that `scanCode`
 * answers with.
 */
const meters = Object.fromEntries(spareMeterNumbers.map((number) => [number, `血糖仪 ${number}`])) as Record<
  MeterNumber,
  string
>

export const camera = new Simulator('扫码与视频', {
  scan: { title: '扫描二维码', options: { ...ask, ...meters, cancelled: '用户取消' } },
  live: { title: '直播画面', options: { ...ask, started: '开始直播', failed: '打开失败' } },
  upload: { title: '上传视频', options: { ok: '成功', lost: '中途断网', refused: '凭证失效' } },
})

camera.plugin('Orvo-QRcode', {
  async scanCode(_, answer) {
    const outcome = await camera.decide('scan')
    answer(outcome === 'cancelled' ? failure('用户取消扫码') : success(outcome))
  },
})

camera.plugin('Orvo-QnLive', {
  async startLive({ LiveRoomName }: { LiveRoomName: string }, answer) {
    answer((await camera.decide('live', [LiveRoomName])) === 'started' ? success() : failure('打开直播失败'))
  },
})

camera.plugin('Orvo-AliYunVideo', {
  async uploadVideo({ VideoId }: { VideoId: string }, answer) {
    if (camera.next.upload === 'refused') return answer(failure('上传凭证已失效'))
    for (const percentage of [0, 20, 40, 60, 80, 100]) {
      await pause(400)
      // A lost upload reports 0, 20 and 40, then fails in place of 60.
      if (percentage > 50 && camera.next.upload === 'lost') return answer(failure('网络连接已断开'))
      answer({ code: 'process', data: percentage })
    }
    answer(success(VideoId))
  },
})
