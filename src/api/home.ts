import { endpoint } from '@/common/endpoint'

/** What the home tab asks the main API. */
export const homeEndpoints = {
  /** The patient's own records; `dlm0` is the number of the bound glucose meter. */
  Info: endpoint<void, { dlm0?: string }[] | null>('/PatientInfo/Info/2.9.3/'),
}
