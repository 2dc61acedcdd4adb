import { remote } from '@/common/assetsConfig'

/** What the maker tells in pictures. */
export const toolPictures = {
  footPressure: remote('/app/img/tools/foot_pressure.png'),
  pressureUse: [remote('/app/img/tools/pressure_use_1.png'), remote('/app/img/tools/pressure_use_2.png')],
} as const
