import type { Component } from 'vue'
import IndexPatientGlucose from '@/components/pages/index/indexPatientGlucose.vue'

/**
 * The cards of each role, top to bottom; a guest gets those of a patient. Only the first one comes with the home tab itself,
 * every other as `lazyPart(() => import(…))`.
 */
export const homeCards: Readonly<Record<'counselor' | 'patient', readonly Component[]>> = {
  counselor: [],
  patient: [IndexPatientGlucose],
}
