import { computed } from 'vue'
import { isRow } from '@/api/answers'
import { growthValueEndpoints } from '@/api/growthValue'
import { remote } from '@/common/assetsConfig'
import { readStaticFile } from '@/common/staticFile'
import { useLoaded } from '@/mixin/useLoaded'

const names = [
  'member_level_regist',
  'member_level_01',
  'member_level_02',
  'member_level_03',
  'member_level_04',
  'member_level_current',
  'member_level_diamond',
  'member_level_point',
  'member_level_point_current',
  'member_level_point_lock',
  'member_level_icon_01_on',
  'member_level_icon_01_off',
  'member_level_icon_02_on',
  'member_level_icon_02_off',
  'member_level_icon_03_on',
  'member_level_icon_03_off',
  'member_level_icon_04_on',
  'member_level_icon_04_off',
  'member_level_icon_05_on',
  'member_level_icon_05_off',
  'member_level_rules_01',
  'member_level_rules_02',
  'member_level_rules_03',
] as const
export type LevelPictures = Readonly<Record<(typeof names)[number], string>>

/** The pictures of the levels, which the company's file can change at any time. */
export function useLevelPictures() {
  const file = useLoaded(() => readStaticFile(growthValueEndpoints.MemberLevelImages))
  return computed(() => {
    const given = isRow(file.data) ? file.data : {}
    const address = (name: string) => {
      const { [name]: own } = given
      return typeof own === 'string' && own ? own : remote(`/app/img/member_level/${name}.png`)
    }
    return Object.fromEntries(names.map((name) => [name, address(name)])) as LevelPictures
  })
}
