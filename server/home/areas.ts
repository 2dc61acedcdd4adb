/*
 * Builds the tiles, banners, messages and recommendations of the home tab. Tiles and banners are
 * kept as short tuples, chosen by the user's role, and `itemsOf` turns them into the records that
 * the app receives. Messages are picked from the patient's notices. Recommendations are looked up
 * in the community, question and live data at each call, so they follow changes there.
 */
import type { AreaItem, HomeMessage, RecommendedItem } from '@/api/home'
import type { ServerAction } from '@/common/serverAction'
import { communityOf } from '../community/data'
import { pictureAddress, snapshotAddress } from '../core/pictures'
import { findLiveRoom } from '../live/data'
import { noticesOf } from '../notify/data'
import { questionsOf } from '../question/data'
import { timeText } from '../world/times'
import type { Patient, User } from '../world/users'
import type { World } from '../world/world'

/**
 * The picture is a bare file name, to which `itemsOf` adds folder and extension. An item without
 * an action gets an empty `ScriptSrc`.
 */
type Item = readonly [id: number, title: string, picture: string, action?: ServerAction]

/**
 * Routes are written without a leading slash and must exist among the app's pages, which the tests
 * for tiles and banners check.
 */
const toPage = (route: string, query = {}): ServerAction => ({ kind: 'openPage', route, query })

/**
 * Tile 8 opens live room 8101, which banner 43 and `recommended` name too, so another room has to
 * be entered in all three places.
 */
const patientTiles: readonly Item[] = [
  [1, '留言咨询', 'function_message', { kind: 'toChatMessage' }],
  [2, '测糖提醒', 'function_remind', toPage('pages/patient/patient-glucose-test-remind/patient-glucose-test-remind')],
  [3, '血压', 'function_bloodpressure', toPage('pages/patient/patient-bloodpressure-list/patient-bloodpressure-list')],
  [4, '饮食', 'function_diet', toPage('pages/bite/bite-list/bite-list')],
  [5, '运动', 'function_sport', toPage('pages/sport/sport-list/sport-list')],
  [6, '血糖仪联网', 'function_meter_wifi', { kind: 'openConfigNetworkPage' }],
  [7, '院内血糖', 'function_ward', { kind: 'openWardGlucose' }],
  [8, '控糖直播', 'function_live', { kind: 'openLiveRoom', liveId: 8101 }],
  [9, 'BMI计算', 'function_bmi', toPage('pages/common/common-util-bmi/common-util-bmi')],
  [10, '每日签到', 'function_sign', toPage('pages/common/sign/common-sign/common-sign')],
  [
    11,
    '控压方案',
    'function_plan',
    toPage('pages/patient/patient-bloodpressure-control-program/patient-bloodpressure-control-program'),
  ],
  [12, '体重', 'function_weight', toPage('pages/ppscale/ppscale-data-list/ppscale-data-list')],
  [13, '检查检验', 'function_lab', toPage('pages/body-physical/body-physical-list/body-physical-list')],
  [14, '胰岛素泵', 'function_pump', toPage('pages/vexapump/vexapump-data/vexapump-data')],
]

/**
 * Tile 26 opens the same page as the patients' tile 12; the `type` in its query tells the two uses
 * apart.
 */
const doctorTiles: readonly Item[] = [
  [21, '我的患者', 'function_patients', toPage('pages/doctor/patient/doctor-patient-list/doctor-patient-list')],
  [
    22,
    '患者统计',
    'function_statistics',
    toPage('pages/doctor/statistics/doctor-patient-statistics/doctor-patient-statistics'),
  ],
  [23, '二维码', 'function_qrcode', toPage('pages/doctor/qrcode/qrcode')],
  [24, '工作量', 'function_workload', toPage('pages/doctor/workload/workload-main/workload-main')],
  [25, '直播患教', 'function_teach', toPage('pages/doctor/teach-live/teach-live')],
  [
    26,
    '我的体重',
    'function_doctor_weight',
    toPage('pages/ppscale/ppscale-data-list/ppscale-data-list', { type: 'doctor' }),
  ],
]

/** Guests have no plan, so they see no banner about one. */
const patientBanners = (user: User | undefined): readonly Item[] => [
  ...(user
    ? ([
        [
          41,
          '测一测，心里更有数',
          'banner_plan',
          toPage('pages/glucose/glucose-control-program/glucose-control-program', { bbsUserId: user.id }),
        ],
      ] as const)
    : []),
  [42, '每日签到领禾点', 'banner_sign', toPage('pages/common/sign/common-sign/common-sign')],
  [43, '三餐控糖饮食课堂', 'banner_live', { kind: 'openLiveRoom', liveId: 8101 }],
]

const doctorBanners: readonly Item[] = [
  [51, '邀请患者加入管理', 'banner_invite', toPage('pages/doctor/qrcode/qrcode')],
  [
    52,
    '血糖血压一起管',
    'banner_pressure',
    toPage('pages/doctor/statistics/doctor-patient-statistics/doctor-patient-statistics'),
  ],
  [53, '送患者一次免单机会', 'banner_free_order', toPage('pages/activity/counselor-free-order/counselor-free-order')],
  [54, '糖小帆红包雨', 'banner_red_packet', toPage('pages/activity/new-device/new-device')],
]

/**
 * The action travels as JSON text, which the app parses back when it handles a tap. `Code` tells
 * the app which area the items belong to.
 */
const itemsOf = (items: readonly Item[], Code: string): AreaItem[] =>
  items.map(([ID, Title, picture, action]) => ({
    ID,
    Title,
    ImgSrc: `/local/files/app/img/home/${picture}.png`,
    ScriptSrc: action ? JSON.stringify(action) : '',
    Code,
    CircleBadge: 0,
  }))

/**
 * Role '1' gets the doctors' tiles; any other user, and a guest, gets the patients'.
 */
export const tilesFor = (user: User | undefined): AreaItem[] =>
  itemsOf(user?.role === '1' ? doctorTiles : patientTiles, 'functionarea')

/**
 * The patients' list is built for the user at each call, because banner 41 carries the user's id.
 */
export const bannersFor = (user: User | undefined): AreaItem[] =>
  itemsOf(user?.role === '1' ? doctorBanners : patientBanners(user), 'advertisearea')

/** The banners of the sign-in calendar and the task centre. */
export const signBannersFor = (user: User | undefined): AreaItem[] => {
  // `as const` keeps this a tuple; as a plain array it would not fit `Item`.
  const membership = [44, '沃岚PLUS会员', 'banner_plus', toPage('pages/quorvel-plus/quorvel-plus')] as const
  // Banner 42 leads to the sign-in calendar, one of the places where this list is shown, so it is
  // dropped by its id. Whoever renumbers that banner must change the id here too. Role '1' keeps
  // the usual banners and gets no membership banner.
  const others = user?.role === '1' ? doctorBanners : patientBanners(user).filter(([id]) => id !== 42)
  return itemsOf(user?.role === '1' ? others : [membership, ...others], 'advertisearea')
}

/** Two of a patient's notices: the latest parcel, and a word from the counselor or else the latest news. */
export function messagesOf(patient: Patient): HomeMessage[] {
  const notices = noticesOf(patient)
  const ofSystem = notices.filter(({ kind }) => kind === 4)
  // `find` takes the first match, so the notices must be stored newest first. A notice of kind 4
  // that mentions '方案' wins over newer ones of that kind; without one, the first of the kind is
  // taken.
  const picked = [
    notices.find(({ kind }) => kind === 6),
    ofSystem.find(({ Message }) => Message.includes('方案')) ?? ofSystem[0],
  ]
  // Either pick may be missing, so the answer has at most two entries, with the parcel first.
  return picked.flatMap((notice) =>
    notice ? [{ type: notice.kind, info: notice.Message, addtime: notice.PDate }] : [],
  )
}

type Recommended = readonly [type: '社区' | '问答' | '直播', id: number, tag: string[]]

/**
 * Each id belongs to the data that its type names, and the order here is the order in the answer.
 */
const recommended: readonly Recommended[] = [
  ['社区', 6001, ['饮食', '早餐']],
  ['直播', 8101, ['正在直播']],
  ['问答', 6003, ['黎明现象']],
  ['社区', 6004, ['运动', '经验']],
  ['问答', 6005, ['试纸']],
  ['社区', 6006, ['用药']],
  ['社区', 6007, ['足部护理']],
  ['社区', 6008, ['饮食', '水果']],
]

/** Title, author, time and picture of what is recommended. */
function lookUp(world: World, type: Recommended[0], id: number) {
  // A live room has field names of its own, so it is handled apart from articles and questions,
  // which share one shape.
  if (type === '直播') {
    const room = findLiveRoom(world, id)
    return (
      room && {
        title: room.Name,
        name: room.UserName,
        articleDate: timeText(new Date(world.now().getTime() - 20 * 60_000)), // the lesson began 20 minutes ago
        img: pictureAddress(room.Name, 300, 225),
      }
    )
  }
  const all = type === '社区' ? communityOf(world).articles : questionsOf(world)
  const found = all.find((one) => one.id === id)
  if (!found) return
  // Articles alone get a picture; a question sends an empty text.
  const img = type === '社区' ? snapshotAddress(found.title, 300, 225) : ''
  return { title: found.title, name: found.author.name, articleDate: found.at, img }
}

export const recommendedIn = (world: World): RecommendedItem[] =>
  recommended.flatMap(([type, id, tag]) => {
    // An entry whose target no longer exists is left out, so the list can be shorter than the
    // table.
    const found = lookUp(world, type, id)
    return found ? [{ type, id, tag, ...found }] : []
  })
