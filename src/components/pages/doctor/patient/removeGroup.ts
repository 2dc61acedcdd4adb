/*
 * Deletes a patient group through `makeSure`, whose second function asks the server's list and
 * holds once `findGroup` finds no such group.
 */
import { type GroupReference, patientGroupEndpoints } from '@/api/patientGroup'
import { makeSure } from '@/common/makeSure'
import { postNew } from '@/common/request'
import { findGroup } from './findGroup'

export const removeGroup = ({ wayId, dataId }: GroupReference): Promise<unknown> =>
  makeSure(
    () => postNew(patientGroupEndpoints.delGroup, { wayId, dataId }),
    async () => !(await findGroup({ wayId, dataId })),
  )
