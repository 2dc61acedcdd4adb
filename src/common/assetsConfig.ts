/*
 * Builds a nested table of picture and sound addresses once, when the module loads, and offers the
 * functions with which the areas build their own. Each leaf ends up as a plain string: a base
 * address from `envConfig` with a path behind it. Nothing is loaded or looked up here, so a
 * misspelled path goes unnoticed until the tests look for the file or a screen tries to show it.
 * Groups may mix single entries with a spread `pictures` call; if both give the same key, the
 * later one wins silently. The table is read-only for the compiler but not frozen at run time.
 */
import { envConfig } from './envConfig'

/**
 * Both bases are read once, so a later change of `envConfig` does not reach addresses that are
 * already built. They are joined to the paths without a separator, which is why each path here
 * begins with "/". With a base of "/a", "/logo.png" gives "/a/logo.png", but "logo.png" would give
 * "/alogo.png". The tests rely on that slash as well: they take an address for a shipped one only
 * if it begins with the base and a slash, and cut the host with its slash off the others.
 */
const { assetsPath, pictureHostUrl } = envConfig

/*
 * A new picture, also one of an old area, is drawn in `art/areas/<area>.ts` and named in the area's own table,
 * `components/pages/<area>/pictures.ts`, which is made with the same functions:
 *
 *     export const bitePictures = { plate: shipped('/bite/plate.png'), ...pictures('/bite/', 'breakfast', 'lunch') }
 */
export const shipped = (path: string) => assetsPath + path
/**
 * For files that do not come with the app, so showing one takes a request to the host. The path is
 * given in full with its extension, as for `shipped`. The tests look for the same path under
 * `server/files`: "/miniprogram/static/logo.jpg" must exist there as
 * "server/files/miniprogram/static/logo.jpg". They also count the addresses in `assetsConfig`, so
 * another entry there, or one moved from `shipped` to `remote`, means changing the numbers in the
 * tests too.
 */
export const remote = (path: string) => pictureHostUrl + path

/** Shipped pictures that are named like their keys. */
export function pictures<Name extends string>(folder: string, ...names: Name[]) {
  // The key is also the file's name, so `pictures('/my/', 'message')` gives `message` the address
  // of "/my/message.png", and renaming a key means renaming its file. The folder needs a slash at
  // both ends. Since ".png" is always added, a JPEG or GIF, or a picture whose key differs from
  // its file's name, needs `shipped`. `Object.fromEntries` forgets which keys there are; the cast
  // brings the literal names back, so that a misspelled key does not compile. A name given twice
  // makes one entry, and no names make an empty table.
  return Object.fromEntries(names.map((name) => [name, shipped(`${folder}${name}.png`)])) as Readonly<
    Record<Name, string>
  >
}

/** Every picture and sound that ships with the app, and the few that lie on the picture host. */
export const assetsConfig = {
  icon: shipped('/logo.png'),
  device: shipped('/my/device.png'),
  chatMessageNotice: shipped('/chat/message.mp3'),
  chatPlan: shipped('/chat/plan.png'),
  chatgroup: shipped('/chat/chatgroup.png'),
  chatPlan2: shipped('/chat/plan2.png'),
  chatManageCard: shipped('/chat/manage.jpg'),
  timeEdit: shipped('/glucose/timeedit.png'),
  reportIcon: shipped('/report/report.png'),
  bindTips: shipped('/my/binddeivce.jpg'),
  chatReport: shipped('/chat/chat_report.png'),
  chatReport2: shipped('/chat/chat_report2.png'),
  defaultHeadImage: shipped('/image/patient_default_photo.png'),
  querstionaward: shipped('/community/question_award.png'),
  querstionSolve: shipped('/community/solve.png'),
  questionAdd: shipped('/community/question_add.png'),
  caina: shipped('/community/caina.png'),
  answer: shipped('/community/answer.png'),
  dou: shipped('/image/dou.png'),
  comment: shipped('/community/comment.png'),
  logo: shipped('/logo/logo.jpg'),
  logoNetPath: remote('/miniprogram/static/logo.jpg'),

  notice: pictures('/my/', 'message', 'wechat', 'system'),
  group: {
    tips: shipped('/my/group.png'),
    ...pictures(
      '/withdraw/',
      'group_head_default',
      'group_workload',
      'group_member_income',
      'group_manger_income',
      'group_apply',
    ),
  },
  /** Folders; the help screens add the file's name. */
  helpImage: {
    zq947: shipped('/my/help/947/'),
    zqRT3: shipped('/my/help/RT-3/'),
    zqRT2: shipped('/my/help/RT2/'),
    zqRT3NET: shipped('/my/help/RT-3NET/'),
    question: shipped('/my/help/question/'),
  },
  bloodpressure: pictures('/patient/', 'heart', 'bp'),
  userMy: {
    userInfo: shipped('/my/my01.png'),
    friends: shipped('/my/my02.png'),
    become: shipped('/my/my03.png'),
    gluTimeSpan: shipped('/my/my04.png'),
    messageRemind: shipped('/my/my05.png'),
    submitWiki: shipped('/my/my06.png'),
  },
  userBbs: {
    bbsTopic: shipped('/my/bbs01.png'),
    question: shipped('/my/bbs02.png'),
    bbsComment: shipped('/my/bbs03.png'),
    bbsLike: shipped('/my/bbs04.png'),
    bbsCollection: shipped('/my/bbs05.png'),
  },
  patientInfo: {
    ...pictures('/image/', 'glu1', 'glu0', 'msg0', 'msg1', 'shopcar1', 'shopcar0', 'group', 'customGroup'),
    patientWork: shipped('/image/patient-work.png'),
    crisis: shipped('/image/20.png'),
    message: shipped('/image/21.png'),
    glucose: shipped('/image/18.png'),
    glucose_no: shipped('/image/1.png'),
    glucose_yes: shipped('/image/2.png'),
    patientDefaultHead: shipped('/user/patientDefaultHead.png'),
  },
  doctorInfo: {
    doctorPatientDetailAttention: shipped('/doctor/doctor_patient_detail_attention.png'),
    doctorPatientDetailAttentioned: shipped('/doctor/doctor_patient_detail_attentioned.png'),
    doctorPatientDetailGlucoseScheme: shipped('/doctor/doctor_patient_detail_glucose_scheme.png'),
    doctorPatientDetailLeaveMessage: shipped('/doctor/doctor_patient_detail_leave_message.png'),
    doctorPatientDetailCallPhone: shipped('/doctor/doctor_patient_detail_call_phone.png'),
    doctorPatientFoldUp: shipped('/doctor/fold_up.png'),
    doctorPatientFoldDown: shipped('/doctor/fold_down.png'),
    ...pictures(
      '/doctor/',
      'nav_bloodpressure',
      'nav_glucose',
      'nav_vexapump',
      'nav_ppscale',
      'nav_diet',
      'nav_sport',
      'nav_foot_press',
    ),
    doctorDefaultHead: shipped('/user/user.png'),
  },
  login: {
    ...pictures(
      '/login/',
      'login_weixin',
      'regist_counselor_state_00',
      'regist_counselor_state_01',
      'regist_counselor_state_02',
      'regist_counselor_state_03',
    ),
    counselor_certificate01: remote('/app/img/login/counselor_certificate01.jpg'),
    counselor_certificate02: remote('/app/img/login/counselor_certificate02.jpg'),
    counselor_certificate03: remote('/app/img/login/counselor_certificate03.jpg'),
  },
  /** The influence factors of a reading, by code, lit and dim. */
  glucose: {
    enabled: {
      enabled0: shipped('/glucose/remark_enabled_iv0.png'),
      enabled1: shipped('/glucose/remark_enabled_iv1.png'),
      enabled2: shipped('/glucose/remark_enabled_iv2.png'),
      enabled3: shipped('/glucose/remark_enabled_iv3.png'),
      enabled4: shipped('/glucose/remark_enabled_iv4.png'),
    },
    disabled: {
      disabled0: shipped('/glucose/remark_no_enabled_iv0.png'),
      disabled1: shipped('/glucose/remark_no_enabled_iv1.png'),
      disabled2: shipped('/glucose/remark_no_enabled_iv2.png'),
      disabled3: shipped('/glucose/remark_no_enabled_iv3.png'),
      disabled4: shipped('/glucose/remark_no_enabled_iv4.png'),
    },
  },
  services: { serviceBanner: shipped('/service/services.png') },
  rank: {
    showRank: shipped('/glucose/doctor_patient_detail_standard_green.png'),
    hideRank: shipped('/glucose/doctor_patient_detail_standard.png'),
  },
  index: {
    glucoseTalent: remote('/app/img/glucose_talent/glucose_talent.gif'),
    glucoseIndexStatisticsMessage: shipped('/index/index_glucose_statistics_message.png'),
    indexPatientMessage: shipped('/index/index_patient_message.png'),
    indexIistQuestionDefault: shipped('/index/index_list_question_default.png'),
  },
  user: {
    man: shipped('/user/user_info_nan.png'),
    woman: shipped('/user/user_info_nv.png'),
    user: shipped('/user/user.png'),
  },
  sign: {
    ...pictures(
      '/sign/',
      'lantern',
      'lantern_no_sign',
      'ok',
      'sign_success_bg',
      'sign_success_bg_national_day',
      'close',
      'hedian',
      'hedian_tradional_day',
    ),
    sign_success_look_hedian: shipped('/sign/sign_success_look_hedian.gif'),
  },
  shop: {
    zhekou: shipped('/shop/zhekou.png'),
    headImg: shipped('/shop/mall-icon-header.png'),
    paySuccess: shipped('/shop/shop_pay_success.png'),
    payCancel: shipped('/shop/shop_pay_cancel.png'),
    exchangeGoods: shipped('/shop/exchangeGoods.png'),
    refund: shipped('/shop/refund.png'),
    returnGoods: shipped('/shop/returnGoods.png'),
    buying: shipped('/shop/buying.png'),
    ...pictures(
      '/shop/',
      'shop_ali_pay',
      'shop_weixin_pay',
      'shop_weixin_friends_pay',
      'shop_balance_pay',
      'shop_public_pay',
    ),
    paySuccessOrder: shipped('/shop/shop_pay_success_order.png'),
    paySuccessArrivalMessage: shipped('/shop/shop_pay_success_arrival_message.png'),
    paySuccessServiceMessage: shipped('/shop/shop_pay_success_service_message.png'),
    main_custom_service: shipped('/shop/main_custom_service.gif'),
    hedian: shipped('/shop/hedian.gif'),
    wuliu: shipped('/shop/wuliu.gif'),
    member: shipped('/shop/member.gif'),
    noticePath: remote('/app/img/shop/notice.png'),
    mainIntroduce_di: remote('/app/img/shop/introduce_direct.png'),
    mainIntroduce_zheng: remote('/app/img/shop/introduce_genuine.png'),
    mainIntroduce_you: remote('/app/img/shop/introduce_after_sale.png'),
    shop_popup_rush_header: remote('/app/img/shop/popup_rush_header.png'),
    shop_popup_rush_btn: remote('/app/img/shop/popup_rush_btn.png'),
    shop_popup_rush_hot: remote('/app/img/shop/popup_rush_hot.png'),
  },
  main: pictures('/main/', 'coupon', 'exchange', 'snapup', 'packages', 'group'),
  image: pictures('/image/', 'device_013', 'person'),
  share: pictures(
    '/share/',
    'share_alipay',
    'share_community',
    'share_copy_url',
    'share_dingding',
    'share_douyin',
    'share_quorvel',
    'share_quorvel_group',
    'share_qq',
    'share_qq_qzone',
    'share_sms',
    'share_tim',
    'share_toutiao',
    'share_weibo',
    'share_weixin',
    'share_weixin_circle',
    'share_weixin_favorite',
    'share_consulting_room',
  ),
  activity: {
    close: shipped('/activity/close.png'),
    counselorFreeOrder: pictures('/activity/counselor-free-order/', 'free_selected', 'free_un_selected'),
  },
  withdraw: pictures(
    '/doctor/withdraw/',
    'withdraw_progress_success',
    'withdraw_progress_fail',
    'withdraw_progress_waiting',
    'withdraw_icon_money',
    'workload_icon',
  ),
  buyProcess: pictures(
    '/doctor/',
    'buyprocess_buy',
    'buyprocess_buy_success',
    'buyprocess_bind',
    'buyprocess_bind_success',
  ),
  vexanpump: pictures('/vexapump/', 'vexapump_scan', 'vexapump_bluetooth'),
  ppscale: pictures('/ppscale/', 'weight_scale'),
  bodyPhysical: {
    hemoglobin: remote('/app/img/body_physical/hemoglobin.png'),
    delete: remote('/app/img/body_physical/delete.png'),
    albumin: remote('/app/img/body_physical/albumin.png'),
    doctorBodyPhysicalIcon: remote('/app/img/body_physical/doctor_body_physical.png'),
  },
} as const
