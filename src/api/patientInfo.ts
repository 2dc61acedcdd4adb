import { endpoint } from '@/common/endpoint'

/** What a patient tells about himself (new API). */
export const patientInfoEndpoints = {
  /** The stored number of the identity card, empty when there is none. */
  getIDCard: endpoint<void, string>('/patientinfo/getIDCard'),
}
