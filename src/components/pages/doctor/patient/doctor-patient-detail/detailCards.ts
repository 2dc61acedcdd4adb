import type { Component } from 'vue'
import { lazyPart } from '@/components/common/lazyPart'

/** Every card that a patient's page can show. Screens name a card by its key here; its code comes when it is first wanted. */
const loaders = {
  bloodPressureList: () => import('./bloodPressureList.vue'),
  bloodPressureScheme: () => import('./bloodPressureScheme.vue'),
  bloodPressureTarget: () => import('./bloodPressureTarget.vue'),
  bodyPhysicalList: () => import('./bodyPhysicalList.vue'),
  dietList: () => import('./dietList.vue'),
  doctorPatientVexapumpBaseRate: () => import('./doctorPatientVexapumpBaseRate.vue'),
  footPressureList: () => import('./footPressureList.vue'),
  glucoseHospitalLine: () => import('./glucoseHospitalLine.vue'),
  glucoseHospitalList: () => import('./glucoseHospitalList.vue'),
  glucoseHospitalTable: () => import('./glucoseHospitalTable.vue'),
  glucoseLineCard: () => import('./glucoseLineCard.vue'),
  glucoseList: () => import('./glucoseList.vue'),
  glucosePlanFinishProgress: () => import('./glucosePlanFinishProgress.vue'),
  glucoseStandardRate: () => import('./glucoseStandardRate.vue'),
  glucoseStatistics: () => import('./glucoseStatistics.vue'),
  glucoseTable: () => import('./glucoseTable.vue'),
  planBloodTest: () => import('./planBloodTest.vue'),
  planHomeScheme: () => import('./planHomeScheme.vue'),
  planSuggest: () => import('./planSuggest.vue'),
  planTarget: () => import('./planTarget.vue'),
  planTimePeriod: () => import('./planTimePeriod.vue'),
  ppScaleList: () => import('./ppScaleList.vue'),
  sportList: () => import('./sportList.vue'),
}

export type CardName = keyof typeof loaders

const made = new Map<CardName, Component>()

export function detailCard(name: CardName): Component {
  const card = made.get(name) ?? lazyPart<Component>(loaders[name])
  made.set(name, card)
  return card
}

/** Loads the code of these cards at once. If that fails, a retry stands in the card's place. */
export const fetchCards = (names: readonly CardName[]) => Promise.allSettled(names.map((name) => loaders[name]()))
