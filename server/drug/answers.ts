/*
 * Answers with a fixed list of drugs, flattened from groups that each begin with a title and a
 * unit.
 */
import { drugEndpoints } from '@/api/drug'
import type { LocalServers } from '../core/localServers'

const commonDrugs = [
  [
    '口服降糖药',
    '片',
    '盐酸二甲双胍片',
    '盐酸二甲双胍缓释片',
    '阿卡波糖片',
    '格列美脲片',
    '格列齐特缓释片',
    '瑞格列奈片',
  ],
  ['新型降糖药', '片', '达格列净片', '恩格列净片', '磷酸西格列汀片', '利格列汀片'],
  [
    '胰岛素',
    'IU',
    '门冬胰岛素注射液',
    '门冬胰岛素30注射液',
    '甘精胰岛素注射液',
    '地特胰岛素注射液',
    '德谷胰岛素注射液',
  ],
  ['GLP-1受体激动剂', 'mg', '利拉鲁肽注射液', '司美格鲁肽注射液', '度拉糖肽注射液'],
] as const

/** The drugs that a counselor often writes down. */
export default function drug({ main }: LocalServers) {
  // The group's place gives the hundreds: the first group gets 100 to 105, the second 200 to 203.
  // More than 100 names in a group would run into the next group's numbers.
  main.counselors.on(drugEndpoints.DrugInfor, () =>
    commonDrugs.flatMap(([, YPDW, ...names], index) =>
      names.map((YPMC, place) => ({ YPBH: 100 * (index + 1) + place, LBBH: index + 1, YPMC, YPDW })),
    ),
  )
}
