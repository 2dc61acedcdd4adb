import { type PatientGroup, patientGroupEndpoints } from '@/api/patientGroup'
import type { LocalServers } from '../core/localServers'
import type { Patient } from '../world/users'

const ownGroupWay = 1000

/** The groups that a counselor of the sample data has put together. */
const ownGroups: readonly [id: string, name: string, holds: (patient: Patient) => boolean][] = [
  ['3101', '1型患者', ({ diabetesType }) => diabetesType === '1型'],
  ['3102', '高血压患者', ({ complications }) => complications.includes('高血压')],
  ['3103', '家庭随访', () => false],
]

export default function patientGroup({ newApi, world }: LocalServers) {
  newApi.counselors.onGet(patientGroupEndpoints.getPatientGroups, (_, counselor): PatientGroup[] => {
    const patients = world.users.patientsOf(counselor)
    return [
      { WayId: 5, Way: '总管理患者', PatientsCount: patients.length, DataId: '0' },
      ...ownGroups.map(([DataId, Way, holds]) => ({
        WayId: ownGroupWay,
        Way,
        PatientsCount: patients.filter(holds).length,
        DataId,
      })),
    ]
  })
}
