import { isRow, texts } from '@/api/answers'
import { newDevice } from '@/api/newDevice'
import { readStaticFile } from '@/common/staticFile'
import { useLoaded } from '@/mixin/useLoaded'

/** The addresses of the activity's pictures, which the company can change at any time; empty for one that is missing. */
export const useActivityImages = () =>
  useLoaded(async () => {
    const file = await readStaticFile(newDevice.ActivityImages)
    return texts(
      isRow(file) ? file : {},
      'new_device_bg_01',
      'new_device_bg_02',
      'new_device_rule_fold_down',
      'new_device_rule_fold_up',
      'new_device_bg_03',
      'new_device_bg_04',
      'red_packet',
      'red_packet_active_200',
      'red_packet_active_345',
    )
  })

export type ActivityImages = NonNullable<ReturnType<typeof useActivityImages>['data']>
