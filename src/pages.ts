import type { PageRegistry, RouteRecord, TitleBarButton, WindowStyle } from '@/platform/registry'
import { custom, startPages, type TabRoute } from './startPages'

/** Every route but the tabs' with its title; null where the route has neither title nor title bar. */
const titles = {
  // Home tab, download guide and tutorial video
  'pages/index/helper/download-helper/download-helper': '下载APP',
  'pages/index/helper/doctor-video-helper/doctor-video-helper': '',

  // Advert screen
  'pages/splash/splash': '',

  // Upgrade prompt
  'pages/update/upgrade-popup': null,

  // In-app web page
  'pages/web/zeph-share/index': '',

  // Login
  'pages/login/login/login': '登录',
  'pages/login/login-password/login-password': '登录',
  'pages/login/login-regist-counselor/login-regist-counselor': '成为咨询师',
  'pages/login/login-reset-password/login-reset-password': '重置密码',
  'pages/login/login-regist-counselor-protocol/login-regist-counselor-protocol': '咨询师注册协议',

  // My-account tab and settings
  'pages/my/setting/user-setting/user-setting': '',
  'pages/my/setting/user-avatar/user-avatar': '用户头像',
  'pages/my/setting/user-avatar-cropper/user-avatar-cropper': '头像裁剪',
  'pages/my/setting/user-password/user-password': '修改密码',
  'pages/my/setting/about-us/about-us': '关于我们',
  'pages/my/setting/user-agreement/user-agreement': '隐私条款',
  'pages/my/setting/bind-device/bind-device': '绑定血糖仪',
  'pages/my/setting/share-device/share-device': '家人共管',
  'pages/my/setting/user-glucose-time/user-glucose-time': '时间段设置',
  'pages/my/setting/unbind-device/unbind-device': '我的血糖仪',
  'pages/my/setting/explain-device/explain-device': '简易使用说明',
  'pages/my/setting/help-video/help-video': '使用与采血视频',
  'pages/my/setting/help-question/help-question': '常见问题',
  'pages/my/setting/notice-setting/notice-setting': '提醒设置',
  'pages/my/setting/account-manage/account-manage': '账户管理',
  'pages/my/setting/feedback/feedback': '投诉反馈',
  'pages/my/setting/bind-phone/bind-phone': '绑定手机号',
  'pages/my/setting/user-protocol/user-protocol': '糖小帆用户协议',
  'pages/my/setting/quorvel-disclaimer/quorvel-disclaimer': '免责声明',
  'pages/my/setting/submit-tips/submit-tips': '投稿',
  'pages/my/setting/user-IDCard-setting/user-IDCard-setting': '关联院内信息',
  'pages/my/setting/home-setting/home-setting': '首页设置',

  // Patient profile, consultant, blood pressure and test reminders
  'pages/patient/patient-select-consultant/patient-select-consultant': '选择咨询师',
  'pages/patient/patient-base-info/patient-base-info': '完善我的信息',
  'pages/patient/patient-base-info-show/patient-base-info-show': '个人资料',
  'pages/patient/patient-bloodpressure-list/patient-bloodpressure-list': '血压',
  'pages/patient/patient-bloodpressure-info/patient-bloodpressure-info': '血压',
  'pages/patient/patient-glucose-test-remind/patient-glucose-test-remind': '测血糖提醒',
  'pages/patient/patient-glucose-test-remind-add/patient-glucose-test-remind-add': '新加提醒',
  'pages/patient/patient-bloodpressure-bind/patient-bloodpressure-bind': '绑定沃岚晴测血压计',
  'pages/patient/patient-bloodpressure-device/patient-bloodpressure-device': '沃岚晴测血压计',
  'pages/patient/patient-bloodpressure-control-program/patient-bloodpressure-control-program': '控血压方案',

  // Glucose
  'pages/glucose/glucose-detail/glucose-detail': '血糖数据',
  'pages/glucose/glucose-control-program/glucose-control-program': '控糖方案',
  'pages/glucose/glucose-alter/glucose-alter': '血糖详情',
  'pages/glucose/glucose-hospital-detail/glucose-hospital-detail': '院内血糖数据',
  'pages/glucose/glucose-add/glucose-add': '血糖录入',
  'pages/glucose/service-glucose-add/service-glucose-add': '录入血糖',

  // Blood-pressure meter
  'pages/bloodpressure/blood-pressure-use/blood-pressure-use': '沃岚晴测血压计使用步骤',

  // Counselor: patient list, patient detail and treatment plans
  'pages/doctor/patient/doctor-patient-list/doctor-patient-list': '患者列表',
  'pages/doctor/patient/doctor-patient-plan/doctor-patient-plan-suggest-add/doctor-patient-plan-suggest-add':
    '添加建议',
  'pages/doctor/patient/doctor-patient-plan/doctor-patient-plan-suggest-select/doctor-patient-plan-suggest-select':
    '选择建议',
  'pages/doctor/patient/doctor-patient-detail/doctor-patient-detail': '患者详情',
  'pages/doctor/patient/doctor-patient-detail-detail/doctor-patient-detail-detail': '病历记录',
  'pages/doctor/patient/doctor-patient-detail-detail-add-oral-drug/doctor-patient-detail-detail-add-oral-drug':
    '药物记录',
  'pages/doctor/patient/doctor-patient-detail-detail-add-injection-drug/doctor-patient-detail-detail-add-injection-drug':
    '药物记录',
  'pages/doctor/patient/doctor-patient-case-records/doctor-patient-case-records': '病历记录',
  'pages/doctor/patient/doctor-patient-detail-detail-add-select-drug/doctor-patient-detail-detail-add-select-drug':
    '填写药物',
  'pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-table-by-more/doctor-patient-glucose-table-by-more':
    '血糖报告',
  'pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-line-by-more/doctor-patient-glucose-line-by-more':
    '血糖曲线',
  'pages/doctor/patient/doctor-patient-glucose/doctor-patient-glucose-list-by-more/doctor-patient-glucose-list-by-more':
    '血糖列表',
  'pages/doctor/patient/doctor-patient-bloodpressure-list/doctor-patient-bloodpressure-list': '血压',
  'pages/doctor/patient/doctor-patient-bloodpressure-info/doctor-patient-bloodpressure-info': '血压',
  'pages/doctor/patient/doctor-patient-more/doctor-patient-more': '',
  'pages/doctor/patient/doctor-select-group/doctor-select-group': '',
  'pages/doctor/patient/doctor-select-patient/doctor-select-patient': '',
  'pages/doctor/patient/doctor-mass-message/doctor-mass-message': '群发消息',
  'pages/doctor/patient/doctor-edit-group/doctor-edit-group': '',
  'pages/doctor/patient/doctor-select-report/doctor-select-report': '选择随访模版',
  'pages/doctor/patient/doctor-patient-detail-add-remark/doctor-patient-detail-add-remark': '',
  'pages/doctor/patient/doctor-patient-detail-workload-detail/doctor-patient-detail-workload-detail': '工作量详情',
  'pages/doctor/patient/doctor-hospital-patient-more/doctor-hospital-glucose-list-by-more/doctor-hospital-glucose-list-by-more':
    '血糖数据',
  'pages/doctor/patient/doctor-hospital-patient-more/doctor-hospital-glucose-table-by-more/doctor-hospital-glucose-table-by-more':
    '血糖报告',
  'pages/doctor/patient/doctor-hospital-patient-more/doctor-hospital-glucose-line-by-more/doctor-hospital-glucose-line-by-more':
    '血糖曲线',
  'pages/doctor/patient/doctor-patient-order-list/doctor-patient-order-list': '购买记录',
  'pages/doctor/patient/doctor-patient-order-detail/doctor-patient-order-detail': '记录详情',
  'pages/doctor/patient/doctor-vexapump/vexapump-data/vexapump-data': '',
  'pages/doctor/patient/doctor-vexapump/vexapump-data-mode/vexapump-data-mode': '基础模式',
  'pages/doctor/patient/doctor-vexapump/vexapump-data-history/vexapump-data-history': '',
  'pages/doctor/patient/doctor-patient-manage/doctor-patient-manage': '患者管理',
  'pages/doctor/patient/doctor-patient-home-scheme/doctor-patient-home-scheme': '糖尿病自我管理方案',
  'pages/doctor/patient/doctor-patient-home-scheme-edit/doctor-patient-home-scheme-edit': '修改糖尿病自我管理方案',
  'pages/doctor/patient/doctor-patient-glucose-scheme/doctor-patient-glucose-scheme': '血糖监测方案',
  'pages/doctor/patient/doctor-patient-glucose-statistics/doctor-patient-glucose-statistics': '血糖统计',
  'pages/doctor/patient/doctor-patient-relative/doctor-patient-relative': '亲属关联',
  'pages/doctor/patient/doctor-patient-group-setting/doctor-patient-group-setting': '分组设置',
  'pages/doctor/patient/doctor-patient-manage-group/doctor-patient-manage-group': '分组设置',
  'pages/doctor/patient/doctor-patient-foot-pressure-list/doctor-patient-foot-pressure-list': '足压检测',
  'pages/doctor/patient/doctor-patient-foot-pressure-report/doctor-patient-foot-pressure-report': '',
  'pages/doctor/patient/doctor-patient-foot-person-list/doctor-patient-foot-person-list': '',

  // Counselor: insulin decision assistant
  'pages/doctor/insulin-decision-ai/insulin-decision-ai-main/insulin-decision-ai-main': '胰岛素AI智能决策',
  'pages/doctor/insulin-decision-ai/insulin-decision-list/insulin-decision-list': '胰岛素列表',
  'pages/doctor/insulin-decision-ai/insulin-decision-insert/insulin-decision-insert': '胰岛素添加',
  'pages/doctor/insulin-decision-ai/insulin-personal-Info/insulin-personal-Info': '胰岛素个人信息',
  'pages/doctor/insulin-decision-ai/insulin-decision-introduce/insulin-decision-introduce': '胰岛素介绍页面',
  'pages/doctor/insulin-decision-ai/insulin-decision-ai-introduce/insulin-decision-ai-introduce':
    '沃岚胰岛素AI辅助决策系统',
  'pages/doctor/insulin-decision-ai/insulin-decision-info/insulin-decision-info': '胰岛素信息',

  // Counselor: profile, work, team and income
  'pages/doctor/info/doctor-info': '咨询师资料',
  'pages/doctor/statistics/doctor-patient-statistics/doctor-patient-statistics': '统计',
  'pages/doctor/withdraw/withdraw-index': '我的收益',
  'pages/doctor/withdraw/withdraw-record': '提取记录',
  'pages/doctor/withdraw/withdraw-workload': '我的工作量提取',
  'pages/doctor/withdraw/withdraw-apply': '申请提取',
  'pages/doctor/withdraw/withdraw-bank': '',
  'pages/doctor/withdraw/withdraw-succeed': '申请成功',
  'pages/doctor/sports/patient-sport-list/patient-sport-list': '患者运动',
  'pages/doctor/sports/patient-sport-detail/patient-sport-detail': '',
  'pages/doctor/critical/doctor-patient-critical/doctor-patient-critical': '危机值',
  'pages/doctor/qrcode/qrcode': '我的二维码',
  'pages/doctor/order/orderList': '',
  'pages/doctor/doctor-info/doctor-info': '咨询师信息',
  'pages/doctor/income/income-class': '工作量收益',
  'pages/doctor/income/income-workLoad': '工作量收益',
  'pages/doctor/teach-live/teach-live': '预约直播患教',
  'pages/doctor/group/doctor-group-info/doctor-group-info': '我的团队',
  'pages/doctor/group/doctor-group-member-details/doctor-group-member-details': '成员详情',
  'pages/doctor/qrcode/apply-card': '申请',
  'pages/doctor/group/doctor-group-introduce/doctor-group-introduce': '团队介绍',
  'pages/doctor/group/doctor-group-apply/doctor-group-apply': '申请团队',
  'pages/doctor/workload/workload-main/workload-main': '我的工作量',
  'pages/doctor/workload/workload-list/workload-list': '详情',
  'pages/doctor/workload/workload-detail/workload-detail': '详情',
  'pages/doctor/withdraw/withdraw-detail': '提取详情',
  'pages/doctor/withdraw/withdraw-account-list': '',
  'pages/doctor/withdraw/withdraw-bank-add': '',
  'pages/doctor/team-info/team-info': '团队信息',
  'pages/doctor/web-client-introduce/web-client-introduce': '沃岚糖小帆【 PC版】',
  'pages/doctor/group/doctor-group-member-details-new/doctor-group-member-details-new': '成员详情',
  'pages/doctor/medal/medal-wall/medal-wall': '我的勋章',
  'pages/doctor/medal/medal-detail/medal-detail': '我的勋章',

  // Chat
  'pages/chat/chat-detail/chat-detail': '',
  'pages/chat/chat-common-message/chat-common-message': '常用语',
  'pages/chat/chat-report-list/chat-report-list': '选择问卷',
  'pages/chat/chat-group/chat-group': '',
  'pages/chat/chat-group-user/chat-group-user': '群聊信息',
  'pages/chat/chat-doctor-list/chat-doctor-list': '会话列表',
  'pages/chat/chat-robot/chat-robot': '',

  // Messages tab and notices
  'pages/notify/notify-duolin/notify-duolin': '互动消息',
  'pages/notify/notify-duolin/notify-comment': '我收到的评论',
  'pages/notify/notify-duolin/notify-praise': '我收到的点赞',
  'pages/notify/notify-duolin/notify-letter': '私信消息',
  'pages/notify/notify-duolin/notify-letter-details': '消息详情',
  'pages/notify/notify-list': '系统通知',
  'pages/notify/notify-list-trade': '',
  'pages/notify/notify-list-traffic': '',
  'pages/notify/notify-details': '消息详情',
  'pages/notify/notify-chat': '消息列表',
  'pages/notify/notify-duolin/notify-letter-details-info': '信息',

  // Follow-up questionnaires
  'pages/report/report-list/report-list': '选择随访模版',
  'pages/report/report-info/report-info': '',
  'pages/report/patient-report-list/patient-report-list': '已填写列表',

  // Community tab
  'pages/community/community-main/community-add': '发布文章',
  'pages/community/community-main/community-add-video': '发布文章',
  'pages/community/community-main/community-my': '发布的文章',
  'pages/community/community-main/community-praise': '喜欢的文章',
  'pages/community/community-main/community-my-follow-user': '关注',
  'pages/community/community-main/community-collection': '收藏的文章',
  'pages/community/community-main/community-my-comment': '评论的文章',
  'pages/community/community-main/community-my-fans': '粉丝',
  'pages/community/community-main/community-getpraise': '获赞',
  'pages/community/community-main/community-my-browse': '足迹',
  'pages/community/community-main/community-article-search': '',
  'pages/community/community-main/community-detail': '',
  'pages/community/community-main/community-author-main': '',
  'pages/community/community-main/community-add-comment': '',
  'pages/community/wiki-info/wiki-info': '',
  'pages/community/live-info/live-info': '直播间',
  'pages/community/question/question-info/question-info': '',
  'pages/community/question/question-add/question-add': '',
  'pages/community/question/question-my/question-my': '问答',

  // Shop tab, checkout and orders
  'pages/shop/order/order': '我的订单',
  'pages/shop/user/coupon/coupon': '我的优惠券',
  'pages/shop/account/integral': '我的禾点',
  'pages/shop/shop-search/shop-search': '搜索商品',
  'pages/shop/shop-detail/shop-detail': '商品详情',
  'pages/shop/shop-cart/shop-cart': '购物车',
  'pages/shop/shop-coupon-center/shop-coupon-center': '领券中心',
  'pages/shop/shop-rush/shop-rush': '商品秒杀',
  'pages/shop/shop-combine/shop-combine': '组合购买',
  'pages/shop/shop-collocation/shop-collocation': '组合购买',
  'pages/shop/shop-comment/shop-comment': '评价',
  'pages/shop/shop-group-list/shop-group-list': '拼单购买',
  'pages/shop/shop-exchange/shop-exchange': '禾点兑换',
  'pages/shop/shop-create-order/shop-create-order': '订单',
  'pages/shop/order/detail': '订单详情',
  'pages/shop/user/address/address': '我的收货地址',
  'pages/shop/user/address/manage': '收货地址设置',
  'pages/shop/shop-pay/shop-pay': '确认支付',
  'pages/shop/shop-pay-success/shop-pay-success': '订单成功',
  'pages/shop/shop-pay-success-public/shop-pay-success-public': '对公下单成功',
  'pages/shop/shop-public-to-public-info/shop-public-to-public-info': '对公账号信息',
  'pages/shop/shipping/shipping': '查看物流详情',
  'pages/shop/order/refund': '退款/售后',
  'pages/shop/refund/refund': '退货退款',
  'pages/shop/order/refundDetail': '退款详情',
  'pages/shop/refund/refund-express': '填写快递信息',
  'pages/shop/refund/refund-type': '选择售后类型',
  'pages/shop/user/coupon/detail': '优惠券',
  'pages/shop/shop-pay-device/shop-pay-device': '支付',
  'pages/shop/shop-comment/shop-add-comment': '评价',
  'pages/shop/order/otherPayDetail': '代付详情',
  'pages/shop/account/integral-rule': '禾点规则',
  'pages/shop/shop-discount/shop-discount': '商品折扣',
  'pages/shop/shop-member/shop-member': '糖小帆会员',
  'pages/shop/shop-member/shop-member-rules': '会员等级规则',

  // Activities
  'pages/activity/glucose-talent/glucose-talent': '控糖达人',
  'pages/activity/new-device/new-device': '糖小帆红包雨',
  'pages/activity/new-device/award-device': '我的红包',
  'pages/activity/sign-fission/sign-fission-main/sign-fission-main': '',
  'pages/activity/sign-fission/sign-fission-help/sign-fission-help': '帮签',
  'pages/activity/sign-fission/sign-fission-help-list/sign-fission-help-list': '帮签记录',
  'pages/activity/sign-fission/sign-fission-finish/sign-fission-finish': '活动结束',
  'pages/activity/counselor-free-order/counselor-free-order': '',
  'pages/activity/counselor-free-order/counselor-free-patient-list': '',
  'pages/activity/counselor-free-order/counselor-free-refused-popup': null,
  'pages/activity/counselor-free-order/counselor-free-order-buy-help': '如何购买血糖仪',
  'pages/activity/doctor-day/doctor-day': '',
  'pages/activity/share-invite-fission/share-invite-fission': '邀请有礼',
  'pages/activity/share-invite-fission/share-invite-fission-rule': '规则',

  // Membership
  'pages/quorvel-plus/quorvel-plus': '沃岚PLUS会员',
  'pages/quorvel-plus/quorvel-plus-protocol': '',
  'pages/quorvel-plus/quorvel-plus-introduce': '沃岚PLUS会员',

  // Common screens: BMI, network set-up, sign-in, task centre, course and foot-pressure advert
  'pages/common/common-util-bmi/common-util-bmi': 'BMI计算器',
  'pages/common/config-net/common-config-net/common-config-net': '配置网络',
  'pages/common/sign/common-sign/common-sign': '每日签到',
  'pages/common/sign/common-sign-explain/common-sign-explain': '签到规则',
  'pages/common/task/task-explain/task-explain': '任务规则',
  'pages/common/task/task-main/task-main': '每日签到',
  'pages/common/common-course/common-course': '教程',
  'pages/common/foot-pressure-advert/foot-pressure-advert': '沃岚糖尿病足病病程管理解决方案',

  // Insulin pump
  'pages/vexapump/vexapump-data/vexapump-data': '',
  'pages/vexapump/vexapump-device-list/vexapump-device-list': '设备列表',
  'pages/vexapump/vexapump-data-history/vexapump-data-history': '',
  'pages/vexapump/vexapump-device-info/vexapump-device-info': '设备信息',
  'pages/vexapump/vexapump-data-mode/vexapump-data-mode': '基础模式',
  'pages/vexapump/vexapump-device-manage/vexapump-device-manage': '设备管理',
  'pages/vexapump/vexapump-recommend/vexapump-recommend': '胰岛素泵',

  // Body-fat scale
  'pages/ppscale/ppscale-data-list/ppscale-data-list': '体重列表',
  'pages/ppscale/ppscale-device-bind/ppscale-device-bind': '绑定体脂秤',
  'pages/ppscale/ppscale-device-bind-success/ppscale-device-bind-success': '绑定成功',
  'pages/ppscale/ppscale-data-detail/ppscale-data-detail': '体重信息',
  'pages/ppscale/ppscale-data-measure/ppscale-data-measure': '体重测量',
  'pages/ppscale/ppscale-device-info/ppscale-device-info': '体脂秤信息',
  'pages/ppscale/ppscale-use/ppscale-use': '糖小帆体脂称使用步骤',
  'pages/ppscale/ppscale-data-manual/ppscale-data-manual': '录入体重',

  // Diet records
  'pages/bite/bite-list/bite-list': '饮食列表',
  'pages/bite/bite-add/bite-add': '添加饮食',
  'pages/bite/bite-detail/bite-detail': '用餐详情',

  // Sport records
  'pages/sport/sport-list/sport-list': '运动列表',
  'pages/sport/sport-add/sport-add': '添加运动',
  'pages/sport/sport-detail/sport-detail': '运动详情',

  // Laboratory values
  'pages/body-physical/body-physical-list/body-physical-list': '检查检验数据',
  'pages/body-physical/body-physical-add/body-physical-add': '录入数据',
} as const satisfies Record<string, string | null>

export type Route = keyof typeof titles | TabRoute

declare module '@/platform/navigation' {
  interface KnownRoutes extends Record<Route, true> {}
}

const button = (text: string, more: Omit<TitleBarButton, 'text'> = {}): TitleBarButton => ({
  text,
  color: '#fff',
  ...more,
})

/** Bars with labels or glyphs do not spring back when their screen is pulled past its ends. */
const withButtons = (titleText: string, ...buttons: TitleBarButton[]): WindowStyle => ({
  titleNView: { titleColor: '#fff', titleText, buttons },
  bounce: 'none',
})
const withMenu: WindowStyle = { titleNView: { buttons: [{ type: 'menu' }] } }

const share: TitleBarButton = { type: 'share', color: '#fff' }
const more = '\uE537'
const plus = '\uE409'

const noBar: WindowStyle = { titleNView: false }
const pulled: WindowStyle = { enablePullDownRefresh: true }
const dark: WindowStyle = { navigationBarTextStyle: 'black' }
const white: WindowStyle = { navigationBarBackgroundColor: '#FFFFFF' }
const yellow: WindowStyle = { navigationBarBackgroundColor: '#FDC835', backgroundColor: '#FDC835' }
const resized: WindowStyle = { softinputMode: 'adjustResize' }
const noScrollBar: WindowStyle = { scrollIndicator: 'none' }
const overlay: WindowStyle = {
  ...noBar,
  ...noScrollBar,
  background: 'transparent',
  disableScroll: true,
  animationType: 'fade-in',
  animationDuration: 200,
}

/** Window settings that differ from the app-wide defaults below. */
const windows: Partial<Record<Route, WindowStyle>> = {
  'pages/splash/splash': custom,
  'pages/community/community-main/community-article-search': custom,
  'pages/doctor/patient/doctor-patient-detail/doctor-patient-detail': custom,
  'pages/doctor/qrcode/qrcode': { ...custom, ...dark },
  'pages/activity/glucose-talent/glucose-talent': custom,
  'pages/activity/new-device/new-device': { ...custom, ...dark },
  'pages/doctor/workload/workload-main/workload-main': custom,
  'pages/doctor/workload/workload-list/workload-list': custom,
  'pages/activity/sign-fission/sign-fission-help/sign-fission-help': { ...custom, ...yellow },
  'pages/my/setting/submit-tips/submit-tips': { ...custom, ...dark },
  'pages/activity/counselor-free-order/counselor-free-order': custom,

  'pages/update/upgrade-popup': overlay,
  'pages/activity/counselor-free-order/counselor-free-refused-popup': overlay,

  'pages/doctor/withdraw/withdraw-workload': { ...dark, ...white },
  'pages/activity/share-invite-fission/share-invite-fission': { ...dark, ...white },
  'pages/my/setting/user-avatar-cropper/user-avatar-cropper': { navigationBarBackgroundColor: '#000000' },
  'pages/activity/new-device/award-device': { navigationBarBackgroundColor: '#E9272F' },
  'pages/activity/sign-fission/sign-fission-help-list/sign-fission-help-list': yellow,
  'pages/activity/sign-fission/sign-fission-finish/sign-fission-finish': yellow,
  'pages/shop/order/detail': pulled,
  'pages/shop/order/refundDetail': pulled,
  'pages/community/community-main/community-add-comment': resized,

  'pages/glucose/glucose-detail/glucose-detail': withButtons('', share),
  'pages/glucose/glucose-hospital-detail/glucose-hospital-detail': withButtons(
    '院内血糖数据',
    button('修改关联信息', { hidden: true }),
  ),
  'pages/doctor/patient/doctor-patient-more/doctor-patient-more': withButtons(
    '',
    button('成员管理', { hidden: true }),
    { type: 'settings', color: '#fff', hidden: true },
  ),
  'pages/doctor/patient/doctor-select-group/doctor-select-group': withButtons('选择分组', button('全选')),
  'pages/doctor/patient/doctor-select-patient/doctor-select-patient': withButtons('选择患者', button('全选')),
  'pages/doctor/patient/doctor-edit-group/doctor-edit-group': withButtons('选择患者', button('全选')),
  'pages/doctor/patient/doctor-patient-case-records/doctor-patient-case-records': withButtons(
    '病历记录',
    button('新建记录'),
    button(plus),
  ),
  'pages/common/sign/common-sign/common-sign': withButtons('每日签到', button('规则')),
  'pages/patient/patient-base-info-show/patient-base-info-show': withButtons('个人资料', button('修改')),
  'pages/common/task/task-main/task-main': withButtons('每日签到', button('规则')),
  'pages/doctor/sports/patient-sport-detail/patient-sport-detail': withButtons(
    '患者今日步数',
    button('同步', { hidden: true }),
  ),
  'pages/doctor/withdraw/withdraw-apply': withButtons('申请提取', button('\uE505', { fontWeight: 'bold' })),
  'pages/doctor/order/orderList': withButtons('', button('\uE504')),
  'pages/community/wiki-info/wiki-info': withButtons('', button('分享')),
  'pages/community/live-info/live-info': { ...withButtons('直播', button('分享')), ...resized, ...noScrollBar },
  'pages/shop/account/integral': {
    ...pulled,
    ...withButtons('我的禾点', button('禾点规则')),
  },
  'pages/shop/shop-detail/shop-detail': withButtons('商品详情', share),
  'pages/patient/patient-glucose-test-remind/patient-glucose-test-remind': withButtons('测血糖提醒', button(plus)),
  'pages/index/helper/doctor-video-helper/doctor-video-helper': withButtons('', share),
  'pages/doctor/patient/doctor-patient-detail-add-remark/doctor-patient-detail-add-remark': withButtons(
    '备注',
    button('常用'),
  ),
  'pages/activity/sign-fission/sign-fission-main/sign-fission-main': {
    ...yellow,
    ...withButtons('', button('规则')),
  },
  'pages/chat/chat-group/chat-group': { ...withButtons('', button(more)), ...resized },
  'pages/vexapump/vexapump-data/vexapump-data': withButtons('', button(more)),
  'pages/glucose/service-glucose-add/service-glucose-add': withButtons('录入血糖', button('保存')),
  'pages/bite/bite-detail/bite-detail': withButtons('用餐详情', button(more)),
  'pages/sport/sport-detail/sport-detail': withButtons('运动详情', button(more)),

  'pages/chat/chat-detail/chat-detail': { ...withMenu, ...resized },
  'pages/chat/chat-robot/chat-robot': resized,
  'pages/notify/notify-duolin/notify-letter-details': withMenu,
  'pages/community/community-main/community-detail': { ...withMenu, ...resized, ...noScrollBar },
  'pages/community/question/question-info/question-info': withMenu,
}

const routeRecord = ([route, title]: [string, string | null]): RouteRecord => ({
  path: `/${route}`,
  meta: {},
  window: { ...(title !== null && { navigationBarTitleText: title }), ...windows[route as Route] },
})

export const pages: PageRegistry = {
  ...startPages,
  routes: [...startPages.routes, ...Object.entries(titles).map(routeRecord)],
}
