/*
 * Answers the counselors' requests about insulin plans: their application, a patient's physique,
 * insulin orders and recommendations. Apart from the application itself, every request passes
 * through `admitted` before it touches a patient's data. Recommendations need a stored physique,
 * and the latest ones are kept for later reading.
 */
import { insulinPlanEndpoints, type RecommendPlan } from '@/api/insulinPlan'
import type { LocalServers } from '../core/localServers'
import { pageOf } from '../core/pageOf'
import { patientFor } from '../core/patientFor'
import { refusalCode, refuse } from '../core/refuse'
import { timeText } from '../world/times'
import type { Counselor, Patient } from '../world/users'
import { applicationOf, insulinOrdersOf, physiqueOf, recommendedOf } from './data'

/** The trial of the insulin decision assistant. What it recommends here is made up, for the look of the screens. */
export default function insulinPlan({ newApi: { counselors }, world }: LocalServers) {
  // Checks the counselor's admission first, then leaves the choice of patient to `patientFor`.
  // `refuse` does not return, so the code after it can rely on the check.
  function admitted(counselor: Counselor, id: number | string): Patient {
    if (applicationOf(counselor).ReviewState !== 1) refuse(refusalCode.refused, '您还没有开通内测资格')
    return patientFor(counselor, { BbsuserId: id as never })
  }

  // These two skip `admitted`, since a counselor without admission must be able to apply and see
  // the state.
  counselors.onGet(insulinPlanEndpoints.getApplicationInfo, (_, counselor) => applicationOf(counselor))
  counselors.on(insulinPlanEndpoints.createApplication, (_, counselor) => {
    const application = applicationOf(counselor)
    // Applying again does not take away an admission already given; any other state goes back to
    // 0.
    if (application.ReviewState !== 1) application.ReviewState = 0
  })

  counselors.onGet(
    insulinPlanEndpoints.getUserLatestPhysique,
    ({ patbbsid }, counselor) => physiqueOf(admitted(counselor, patbbsid)).latest,
  )
  counselors.on(insulinPlanEndpoints.createPhysiqueInfo, ({ bbsid, ...given }, counselor) => {
    // Replaces the whole record, so a field left out of the request does not keep its former
    // value.
    physiqueOf(admitted(counselor, bbsid)).latest = {
      Gender: given.gender === '女' ? '女' : '男',
      BirthDate: given.birthDate,
      HeightCm: given.heightCm,
      WeightKg: given.weightKg,
      WaistLineSizeCm: given.waistLineSizeCm,
      HipLineSizeCm: given.hipLineSizeCm,
      PastMedicalHistory: given.pastMedicalHistory,
      AdmissionDate: given.admissionDate,
      DischargeDate: given.dischargeDate,
    }
  })

  counselors.onGet(insulinPlanEndpoints.getInsulinDrugorders, ({ patbbsid, page, size }, counselor) =>
    pageOf(insulinOrdersOf(admitted(counselor, patbbsid)), page, size),
  )
  counselors.on(insulinPlanEndpoints.createInsulinDrugorder, ({ bbsid, ...given }, counselor) => {
    // Built before the check, but stored only after `admitted` has let the counselor through; a
    // refused request merely uses up an id.
    const order = {
      id: world.nextId(),
      Bbsid: bbsid,
      InsulinName: given.insulinName,
      DosagePerUse: given.dosagePerUse,
      Unit: given.unit,
      PrescribedTime: given.prescribedTime,
      StartTime: given.startTime,
      EndTime: given.endTime,
    }
    const orders = insulinOrdersOf(admitted(counselor, bbsid))
    orders.push(order)
    // Latest prescription first. Comparing as text gives the order of time as long as all times
    // share one format with leading zeros, as in 2024-03-05 and 2024-03-10. The sort changes the
    // kept list, which the paged request reads.
    orders.sort((a, b) => b.PrescribedTime.localeCompare(a.PrescribedTime))
    return order
  })
  counselors.on(insulinPlanEndpoints.delInsulinDrugorder, ({ id, patbbsid }, counselor) => {
    const orders = insulinOrdersOf(admitted(counselor, patbbsid))
    const place = orders.findIndex((order) => order.id === id)
    // Must stop here: with -1, `splice` would remove the last order instead.
    if (place < 0) refuse(refusalCode.refused, '该记录已被删除')
    orders.splice(place, 1)
  })

  counselors.onGet(
    insulinPlanEndpoints.getLatestRecommendResult,
    ({ patbbsid }, counselor) => recommendedOf(admitted(counselor, patbbsid)).plans,
  )
  // Each request makes new plans with new ids and replaces the kept ones, which
  // `getLatestRecommendResult` then returns.
  counselors.onGet(insulinPlanEndpoints.getRecommendPlan, ({ patbbsid }, counselor) => {
    const patient = admitted(counselor, patbbsid)
    if (!physiqueOf(patient).latest) refuse(refusalCode.refused, '请先完善患者的个人信息')
    // The index pairs each plan with its level: the first gets 高, the second 中.
    const plans = ['基础+餐时胰岛素方案', '预混胰岛素方案'].map((PlanName, index): RecommendPlan => ({
      id: world.nextId(),
      PlanDate: timeText(world.now()),
      RecommendLevel: ['高', '中'][index] ?? '',
      PlanName,
      PlanContent: `<p>示例方案，仅供界面演示。</p><p>按空腹血糖调整基础剂量，<b>每3天评估一次</b>。</p>`,
    }))
    recommendedOf(patient).plans = plans
    return plans
  })
}
