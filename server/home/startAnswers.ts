/*
 * Answers what the app asks for around its start: an advert, a privacy agreement, the patient's
 * basic data and parcel news. Advert, agreement and parcels come from the world's `startNewsOf`
 * record, which starts out empty until a scenario fills it. Some other requests get a fixed
 * answer.
 */
import { homeEndpoints } from '@/api/home'
import { loginEndpoints } from '@/api/login'
import { patientInfo } from '@/api/patientInfo'
import type { LocalServers } from '../core/localServers'
import { productAdvert, startNewsOf } from './data'

/** What the home tab asks for besides its cards. */
export default function start({ main, newApi, shop, world }: LocalServers) {
  main.anyone.on(homeEndpoints.GetDialog, ({ page }, user) => {
    if (page === 'index_new.html') return startNewsOf(world).advert
    // Only one ready account gets the advert. It would cover every screenshot of a product's page.
    return page === 'shop_detail.html' && user === world.users.sample('newUser') ? productAdvert : null
  })

  main.anyone.onGet(homeEndpoints.privacyAgreement, ({ mid }) => {
    const { agreement, agreedBy } = startNewsOf(world)
    // Consent is stored by `mid`, not by user, so it also works without a sign-in. Null means that
    // there is nothing to ask, either after consent or without an agreement.
    return agreedBy.has(mid) ? null : agreement
  })
  main.anyone.on(homeEndpoints.setprivacyAgreement, ({ mid }) => {
    startNewsOf(world).agreedBy.add(mid)
  })

  main.patients.on(homeEndpoints.InfoNew, (_, patient) => [
    {
      yhxb: patient.sex,
      tnblx: patient.diabetesType,
      yhsg: patient.heightCm,
      yhtz: patient.weightKg,
      hbtime: patient.diabetesDate,
      csny: patient.birthDate,
      bfz: patient.complications.join(),
    },
  ])

  main.on(loginEndpoints.setapp, () => undefined)
  newApi.patients.onGet(patientInfo.patientChatAssistant, () => null)
  newApi.counselors.onGet(patientInfo.doctorChatAssistant, () => null)

  shop.onGet(homeEndpoints.GetOrderProductExpress, () => startNewsOf(world).express)
  shop.anyone.onGet(homeEndpoints.IsCountHospitalNotOpenAd, () => ({ openAd: 0 }))
}
