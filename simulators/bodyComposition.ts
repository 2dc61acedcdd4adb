/**
 * Derives a full set of scale readings from age, height, sex and weight by fixed formulas, so
 * equal input gives equal readings. Fat is worked out first; the lean rest is split into bone and
 * muscle, which is why the three add up to the weight.
 */
interface Body {
  age: number
  heightCm: number
  sex: string
  /** Without a weight, it is somewhat above the middle of the healthy range. */
  weightKg?: number
}

/** What a scale measures of a body. The parts add up to the weight. */
export function composeBody({
  age,
  heightCm,
  sex,
  weightKg = Math.round(23.6 * (heightCm / 100) ** 2 * 20) / 20,
}: Body) {
  // At 171 cm without a weight, 69 kg is taken, which gives a BMI of about 23.6.
  const bmi = weightKg / (heightCm / 100) ** 2
  // Kept within 6 and 45 percent. A man of 60 with that BMI gets about 25.9; any sex other than
  // '女' takes the larger deduction.
  const fatPercentage = Math.min(45, Math.max(6, 1.2 * bmi + 0.23 * age - (sex === '女' ? 5.4 : 16.2)))
  const fatKg = (weightKg * fatPercentage) / 100
  const leanKg = weightKg - fatKg
  const boneKg = leanKg * 0.05
  const muscleKg = leanKg - boneKg
  const idealKg = 22 * (heightCm / 100) ** 2
  return {
    weightStr: weightKg.toFixed(2),
    userModel: { age, height: heightCm, sex },
    ppWeightKg: weightKg,
    ppBMI: bmi,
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
