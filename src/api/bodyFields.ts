/** The body values of a weighing. Each is a text as the server keeps it, empty or zero where nothing was measured. */
export const bodyFields = [
  /** kg */
  'ppWeightKg',
  'ppBMI',
  /** Body fat, % */
  'ppBodyfatPercentage',
  /** Visceral fat, a level */
  'ppVFAL',
  /** Subcutaneous fat, % */
  'ppVFPercentage',
  /** Basal metabolic rate, kcal */
  'ppBMR',
  /** Body water, % */
  'ppWaterPercentage',
  /** Skeletal muscle, % */
  'ppBonePercentage',
  /** Bones, kg */
  'ppBoneKg',
  /** Protein, % */
  'ppProteinPercentage',
  /** Muscles, kg */
  'ppMuscleKg',
  /** Lean body mass, kg */
  'ppLoseFatWeightKg',
  /** Years */
  'ppBodyAge',
  /** The type of body in words */
  'ppBodyGrade',
  /** Health score, points */
  'ppBodyScore',
  /** The pulse at which fat burns: "114~152", beats a minute */
  'burningHeartRate',
] as const
export type BodyField = (typeof bodyFields)[number]
