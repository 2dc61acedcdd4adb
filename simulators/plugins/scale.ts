import { failure, pause, Simulator, success } from '../simulator'
import { bluetooth, bluetoothMethods } from './bluetooth'

interface User {
  age: string | number
  height: string | number
  sex: string
}

export const scale = new Simulator('体脂秤', {
  link: { title: '体脂秤', options: { ok: '正常', notFound: '附近没有', lost: '测量中断开' } },
})

let attempt = 0

scale.plugin('Orvo-PpScale', {
  ...bluetoothMethods,
  async bindDevice(_, answer) {
    const mine = ++attempt
    await pause(2500)
    if (mine !== attempt) return
    if (isOutOfReach()) answer(failure('没有找到体脂秤'))
    else answer(success({ bleAddress: 'C8:B2:1E:40:7A:31', bleName: 'Health Scale', bleType: 'CF568' }))
  },
  cancelBindDevice: stop,
  async measureBodyFat({ age, height, sex }: User, answer) {
    const mine = ++attempt
    if (isOutOfReach()) return answer(failure('没有找到体脂秤'))
    const measured = measure({ age: Number(age), heightCm: Number(height), sex })
    for (const share of [0.42, 0.87, 1.06, 0.98, 1.01]) {
      await pause(700)
      if (mine !== attempt) return
      answer(success({ type: 'processData', data: { weightStr: (measured.ppWeightKg * share).toFixed(2) } }))
    }
    await pause(1200)
    if (mine !== attempt) return
    if (scale.next.link === 'lost') answer(failure('体脂秤已断开'))
    else answer(success({ type: 'lockData', data: measured }))
  },
  cancelMeasureBodyFat: stop,
  release: stop,
})

function stop(_: object, answer: (result: { code: string }) => void) {
  attempt++
  answer(success())
}

function isOutOfReach() {
  return bluetooth.next.state === 'off' || scale.next.link === 'notFound'
}

/** A body somewhat above the middle of the healthy range; the parts add up to its weight. */
function measure({ age, heightCm, sex }: { age: number; heightCm: number; sex: string }) {
  const bmi = 23.6
  const weightKg = Math.round(bmi * (heightCm / 100) ** 2 * 20) / 20
  const fatPercentage = 1.2 * bmi + 0.23 * age - (sex === '女' ? 5.4 : 16.2)
  const fatKg = (weightKg * fatPercentage) / 100
  const leanKg = weightKg - fatKg
  const boneKg = leanKg * 0.05
  const muscleKg = leanKg - boneKg
  const idealKg = 22 * (heightCm / 100) ** 2
  return {
    weightStr: weightKg.toFixed(2),
    userModel: { age, height: heightCm, sex },
    ppWeightKg: weightKg,
    ppBMI: weightKg / (heightCm / 100) ** 2,
    ppBodyfatPercentage: fatPercentage,
    ppBodyfatKg: fatKg,
    ppVFAL: Math.round(fatPercentage / 3),
    ppVFPercentage: fatPercentage * 0.85,
    ppBMR: Math.round(370 + 21.6 * leanKg),
    ppWaterPercentage: ((leanKg * 0.73) / weightKg) * 100,
    ppBonePercentage: ((muscleKg * 0.55) / weightKg) * 100,
    ppBoneKg: boneKg,
    ppProteinPercentage: ((leanKg * 0.21) / weightKg) * 100,
    ppMuscleKg: muscleKg,
    ppMusclePercentage: (muscleKg / weightKg) * 100,
    ppLoseFatWeightKg: leanKg,
    ppIdealWeightKg: idealKg,
    ppControlWeightKg: idealKg - weightKg,
    ppFatControlKg: Math.min(0, idealKg - weightKg),
    ppBodyMuscleControlKg: 0,
    ppBodyAge: age + 1,
    ppBodyScore: 84,
    ppBodyGrade: '标准型',
    ppBodyType: 4,
    ppBodystandard: 1,
    ppFatGrade: 1,
    ppBodyHealthGrade: 2,
    ppHeartRate: 72,
    ppSex: sex,
    ppHeightCm: heightCm,
    ppAge: age,
    impedance: 512,
    scaleType: 'CF568',
  }
}
