import type { Component } from 'vue'
import { lazyPart } from '@/components/common/lazyPart'
import IndexPatientGlucose from '@/components/pages/index/indexPatientGlucose.vue'
import { whenIdle } from '@/platform/idle'

/** Nothing keeps the latest reading waiting. */
async function patientCards() {
  await new Promise<void>(whenIdle)
  return import('@/components/pages/index/patientCards')
}

/**
 * The cards of each role, top to bottom; a guest gets those of a patient. Only a patient's first one comes with the home tab
 * itself, the others together in one piece.
 */
export const homeCards: Readonly<Record<'counselor' | 'patient', readonly Component[]>> = {
  counselor: [],
  patient: [
    IndexPatientGlucose,
    lazyPart(async () => (await patientCards()).indexPatientScheme),
    lazyPart(async () => (await patientCards()).indexFunction),
    lazyPart(async () => (await patientCards()).indexBanner),
    lazyPart(async () => (await patientCards()).indexPatientMessage),
    lazyPart(async () => (await patientCards()).indexTip),
    lazyPart(async () => (await patientCards()).indexList),
  ],
}
