import { assetsConfig } from '@/common/assetsConfig'
import type { CardName } from '@/components/pages/doctor/patient/doctor-patient-detail/detailCards'

interface DetailTab {
  /** The text on its tile. A tab without a label has no tile: other screens open it by its number. */
  label?: string
  icon?: string
  /** Its name in the usage events. */
  name: string
  /** From top to bottom. */
  cards: readonly CardName[]
  /** The cards show only what is kept under the patient's account: without one there is nothing to see. */
  needsAccount?: true
}

const { nav_glucose, nav_bloodpressure, nav_ppscale, nav_foot_press, nav_vexapump, nav_diet, nav_sport } =
  assetsConfig.doctorInfo
const { doctorBodyPhysicalIcon } = assetsConfig.bodyPhysical

/** The tabs of a patient's page. Other screens open a tab by its number. */
export const detailTabs: Readonly<Record<number, DetailTab>> = {
  0: {
    label: '血糖',
    icon: nav_glucose,
    name: '血糖',
    cards: [
      'glucoseList',
      'planTarget',
      'glucoseTable',
      'glucosePlanFinishProgress',
      'glucoseLineCard',
      'glucoseStandardRate',
    ],
  },
  1: {
    label: '血压',
    icon: nav_bloodpressure,
    name: '血压',
    cards: ['bloodPressureList', 'bloodPressureTarget', 'bloodPressureScheme'],
  },
  3: { name: '统计', cards: ['glucoseStatistics'] },
  4: {
    label: '院内',
    icon: nav_glucose,
    name: '院内',
    cards: ['glucoseHospitalList', 'glucoseHospitalTable', 'glucoseHospitalLine'],
  },
  5: {
    label: '胰岛素泵',
    icon: nav_vexapump,
    name: '胰岛素',
    cards: ['doctorPatientVexapumpBaseRate'],
    needsAccount: true,
  },
  6: { label: '体重', icon: nav_ppscale, name: '体重', cards: ['ppScaleList'], needsAccount: true },
  7: { label: '饮食', icon: nav_diet, name: '饮食', cards: ['dietList'], needsAccount: true },
  8: { label: '运动', icon: nav_sport, name: '运动', cards: ['sportList'], needsAccount: true },
  9: { label: '足压检测', icon: nav_foot_press, name: '足压检测', cards: ['footPressureList'] },
  10: {
    label: '检查检验',
    icon: doctorBodyPhysicalIcon,
    name: '检查检验',
    cards: ['bodyPhysicalList'],
    needsAccount: true,
  },
}

export const wardTab = 4

/** The tiles from left to right. */
export const tileOrder = [0, wardTab, 1, 6, 9, 5, 7, 8, 10]
