import type { SelectablePatient } from '@/api/patientGroup'

interface Edited {
  /** The members when their list was opened. */
  opened: readonly SelectablePatient[]
  ticked: readonly SelectablePatient[]
  /** The members by now: some may have come or gone on a patient's own page, or on another phone. */
  present: readonly SelectablePatient[]
}

/** The server takes all members at once: the present ones with what was ticked and unticked. */
export function membersToSave({ opened, ticked, present }: Edited): SelectablePatient[] {
  const [wasThere, isThere, isTicked] = [among(opened), among(present), among(ticked)]
  return [
    ...ticked.filter((patient) => !wasThere(patient) || isThere(patient)),
    ...present.filter((patient) => !wasThere(patient) && !isTicked(patient)),
  ]
}

function among(patients: readonly SelectablePatient[]) {
  const keys = new Set(patients.map(keyOf))
  return (patient: SelectablePatient) => keys.has(keyOf(patient))
}

const keyOf = ({ BbsuserId, UserId }: SelectablePatient): string => `${BbsuserId}/${UserId}`
