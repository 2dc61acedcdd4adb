import type { Component } from 'vue'
import { lazyPart } from '@/components/common/lazyPart'
import IndexPatientGlucose from './IndexPatientGlucose.vue'

/** All cards of a piece wait for the same moment, so that none comes between others that are seen already. */
function together<Cards>(load: () => Promise<Cards>): () => Promise<Cards> {
  let cards: Promise<Cards> | undefined
  return () =>
    (cards ??= load().catch((error: unknown) => {
      cards = undefined
      throw error
    }))
}

const counselorCards = together(() => import('./counselorCards'))
const patientCards = together(() => import('./patientCards'))

/**
 * The cards of each role, top to bottom; a guest gets those of a patient. Only a patient's first one comes with the home tab
 * itself, the others together in one piece.
 */
export const homeCards: Readonly<Record<'counselor' | 'patient', readonly Component[]>> = {
  counselor: [
    lazyPart(async () => (await counselorCards()).doctorDayEntry),
    lazyPart(async () => (await counselorCards()).indexFunction),
    lazyPart(async () => (await counselorCards()).counselorReport),
    lazyPart(async () => (await counselorCards()).indexBanner),
    lazyPart(async () => (await counselorCards()).indexTip),
    lazyPart(async () => (await counselorCards()).indexList),
  ],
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
