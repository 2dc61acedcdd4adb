/*
 * Simulates a body scale: `bindDevice` reports the scales nearby, and `measureBodyFat` sends a few
 * unsteady weights and then the full result, through one callback. Binding and measuring share one
 * counter, so starting either, or calling `stop`, silences the one that was running.
 */
import { composeBody } from '../bodyComposition'
import { failure, pause, Simulator, success } from '../simulator'
import { bluetooth, bluetoothMethods } from './bluetooth'

interface User {
  age: string | number
  height: string | number
  sex: string
}

export const scale = new Simulator('体脂秤', {
  link: {
    title: '体脂秤',
    options: {
      ok: '正常',
      late: '应答很慢',
      notFound: '附近没有',
      twoNearby: '附近有两台',
      lost: '测量中断开',
      lowBattery: '电量不足',
    },
  },
  person: { title: '称重的人', options: { stepsOn: '连接后站上去', standsStill: '没有动，只有上次的结果' } },
  feet: { title: '测量时', options: { bare: '光脚', shod: '穿着鞋袜' } },
})

/**
 * The number of the latest run. A run remembers its own and gives up after a pause if they differ:
 * run 1 finds 2 here once it was cancelled, and sends nothing more.
 */
let attempt = 0

scale.plugin('Orvo-PpScale', {
  ...bluetoothMethods,
  async bindDevice(_, answer) {
    const mine = ++attempt
    await pause(scale.next.link === 'late' ? 12_000 : 2500)
    if (mine !== attempt) return
    if (isOutOfReach()) answer(failure('没有找到体脂秤'))
    else if (scale.next.link === 'lowBattery') answer(failure('体脂秤电量不足'))
    else {
      answer(success({ bleAddress: 'C8:B2:1E:40:7A:31', bleName: 'Health Scale', bleType: 'CF568' }))
      if (scale.next.link === 'twoNearby')
        answer(success({ bleAddress: 'C8:B2:1E:51:0D:02', bleName: 'Health Scale', bleType: 'CF398' }))
    }
  },
  cancelBindDevice: stop,
  async measureBodyFat({ age, height, sex }: User, answer) {
    const mine = ++attempt
    if (isOutOfReach()) return answer(failure('没有找到体脂秤'))
    if (scale.next.link === 'lowBattery') return answer(failure('体脂秤电量不足'))
    const body = composeBody({ age: Number(age), heightCm: Number(height), sex })
    const measured = scale.next.feet === 'bare' ? body : weightAlone(body)
    // Nobody steps on, so the result comes at once, with no changing weights before it.
    if (scale.next.person === 'standsStill') return answer(success({ type: 'lockData', data: measured }))
    // Shares of the true weight. At 60 kg the app sees 25.20, 52.20, 63.60, 58.80 and 60.60 before
    // the result.
    for (const share of [0.42, 0.87, 1.06, 0.98, 1.01]) {
      await pause(700)
      if (mine !== attempt) return
      answer(success({ type: 'processData', data: { weightStr: (measured.ppWeightKg * share).toFixed(2) } }))
    }
    await pause(scale.next.link === 'late' ? 12_000 : 1200)
    if (mine !== attempt) return
    if (scale.next.link === 'lost') answer(failure('体脂秤已断开'))
    else answer(success({ type: 'lockData', data: measured }))
  },
  cancelMeasureBodyFat: stop,
  release: stop,
})

function stop(_: object, answer: (result: { code: string }) => void) {
  // Outdates the running attempt, whose own callback gets no word of it.
  attempt++
  answer(success())
}

function isOutOfReach() {
  return bluetooth.next.state === 'off' || scale.next.link === 'notFound'
}

/** A weighing with shoes on: the scale knows only the weight, and sends 0 for all that it cannot measure. */
function weightAlone(body: ReturnType<typeof composeBody>) {
  const { weightStr, userModel, ppWeightKg, scaleType } = body
  const zeros = Object.fromEntries(Object.keys(body).map((field) => [field, 0]))
  // The order matters: the weight's fields must follow the zeros to replace them.
  return { ...zeros, weightStr, userModel, ppWeightKg, scaleType, ppBodyGrade: '' }
}
