import type { UmaEvent } from './umaEvent'

type Ids = Pick<UmaEvent, 'id' | 'baiduId'>

/** For all three services: the key is the id, and Baidu's id is the same without "event_" unless the row gives another. */
const sharedIds = (id: string, baiduId = id.replace(/^event_/, '')): Ids => ({ id, baiduId })
/** For all but Baidu: the key is the id unless the row gives another. */
const plainId = (key: string, id = key): Ids => ({ id })
/** For events that are not sent: `trigger` drops ids that begin so. */
const unsentId = (key: string): Ids => ({ id: `u_${key}` })

/**
 * A row holds the event's name, or its own id and the name. An event's record is made only when it is used, since most never
 * are.
 */
function eventTable<Key extends string>(
  idsOf: (key: string, given?: string) => Ids,
  rows: Readonly<Record<Key, string | readonly [id: string, name: string]>>,
) {
  return new Proxy(rows as object, {
    get(_, key: Key) {
      const row = rows[key]
      const [given, name] = typeof row === 'string' ? [undefined, row] : (row ?? [])
      return name && { ...idsOf(key, given), name }
    },
  }) as Readonly<Record<Key, UmaEvent>>
}

/** Application start, login, BMI calculator, consultant choice. */
export const umaAppCommonEvent = eventTable(sharedIds, {
  event_app_start: '打开app',
  event_login_open: '打开登录页面',
  event_bmi: '打开BMI界面',
  event_bmi_calculate: '计算BMI值',
  event_select_counselor: '选择咨询师',
  event_select_counselor_success: '选择咨询师成功',
})

/** Home tab, its cards and what they open; the counselor's full-page glucose views of one patient. */
export const umaAppIndexEvent = eventTable(sharedIds, {
  event_home: '首页',
  index_function: '首页功能区按钮',
  event_home_menu_configNetwork_begin: ['menu_configNetwork_begin', '开始配网'],
  event_home_menu_configNetwork_success: ['menu_configNetwork_success', '配网成功'],
  event_home_menu_configNetwork_cancel: ['menu_configNetwork_cancel', '取消配网'],
  event_home_menu_configNetwork_timeout: ['menu_configNetwork_timeout', '配网超时'],
  event_home_menu_sport: ['menu_sport', '打开运动界面'],
  event_home_menu_sport_synch: ['menu_sport_synch', '运动同步按钮'],
  event_chat: '打开留言界面',
  event_home_menu_messge_text: ['menu_messge_text', '文本留言'],
  event_home_menu_messge_audio: ['menu_messge_audio', '语音留言'],
  event_home_menu_messge_img: ['menu_messge_img', '图片留言'],
  event_home_menu_messge_camera: ['menu_messge_camera', '拍照留言'],
  event_home_menu_messge_gallery: ['menu_messge_gallery', '选择相册留言'],
  event_home_menu_glucose_datalist: ['menu_glucose_datalist', '查看血糖列表'],
  event_home_menu_glucose_datalist_detail: ['menu_glucose_datalist_detail', '查看血糖详情'],
  event_home_menu_glucose_datalist_detail_update: ['menu_glucose_detail_update', '修改血糖数据'],
  event_home_menu_glucose_report: ['menu_glucose_report', '查看血糖报告'],
  event_home_menu_glucose_statistics: ['menu_glucose_statistics', '查看血糖统计'],
  event_home_menu_glucose_line: ['menu_glucose_line', '查看血糖曲线'],
  event_home_menu_glucose_line_share: ['menu_glucose_line_share', '分享血糖曲线'],
  event_home_menu_glucose_data_share: ['menu_glucose_data_share', '分享血糖数据'],
  event_home_menu_glucose_line_time_search: ['menu_glucose_line_time_search', '搜索血糖曲线'],
  event_home_banner_img: ['banner_img', '首页广告轮播图'],
  event_home_message: ['message', '首页系统消息'],
  event_home_community_topic: ['community_topic', '首页查看朵邻推荐的帖子'],
  event_patient_setting_test_glucose_remind: ['setting_test_glucose_remind', '打开测血糖提醒界面'],
  index_glucose_talent: '打开控糖达人界面',
  index_first_handle_systemMsg: '首页首要处理系统消息',
  index_doctor_patient_more: '首页打开更多患者页面',
  index_glucose_data: '首页查看血糖数据',
  index_testscheme_data: '首页患者查看检测方案',
  index_edit_user_key_info: '首页去完善信息',
  index_push_notification: '打开推送通知事件',
})

/** Shop home, product, cart, order, payment, combination offers, returns. */
export const umaAppShopEvent = eventTable(sharedIds, {
  event_shop: '商城',
  event_shop_home_search: ['home_search', '商城首页搜索'],
  event_shop_home_cart: ['home_cart', '商城首页购物车'],
  event_shop_home_slide: ['home_slide', '商城首页轮播图'],
  event_shop_home_product: ['home_product', '商城首页商品列表点击'],
  event_shop_product_detail_product: ['product_detail_product', '商品详情中查看商品图片'],
  event_shop_product_detail_evaluate: ['product_detail_evaluate', '商品详情中查看商品评价'],
  event_shop_product_detail_detail: ['product_detail_detail', '商品详情中查看商品详情'],
  event_shop_product_detail_evaluate_all: ['product_detail_evaluate_all', '商品详情中查看商品全部的评论'],
  event_shop_product_detail_bottom_cart: ['product_detail_bottom_cart', '商品详情中底部菜单中的查看购物车'],
  event_shop_product_detail_bottom_cart_add: ['detail_bottom_cart_add', '商品详情中底部菜单中的加入购物车'],
  event_shop_product_detail_bottom_buy_immediately: ['detail_bottom_buy_immediately', '商品详情中底部菜单中的立即购买'],
  event_shop_product_detail_bottom_customerservice: ['detail_bottom_customerservice', '商品详情中底部菜单中的客服'],
  event_shop_cart_settlement: ['cart_settlement', '购物车界面结算按钮'],
  event_shop_order_coupon_select: ['order_coupon_select', '订单界面选择优惠券'],
  event_shop_order_score_use: ['order_score_use', '订单界面使用禾点按钮'],
  event_shop_order_settlement: ['order_settlement', '订单界面去结算按钮'],
  event_shop_order_pay_method_alipay: ['order_pay_method_alipay', '订单支付界面支付宝支付'],
  event_shop_order_pay_method_wxpay: ['order_pay_method_wxpay', '订单支付界面微信支付'],
  event_shop_order_pay_cancel: ['order_pay_cancel', '订单支付界面取消支付'],
  event_shop_commodity_info: '进入商品详情页面',
  event_shop_add_cart_success: '添加到购物车成功',
  event_shop_order: '打开订单页面',
  event_shop_pay: '打开支付页面',
  event_shop_pay_success: '打开购买完成支付完成页面',
  event_shop_cart: '打开购物车页面',
  event_shop_combine_product_list: '查看组合购商品',
  event_shop_combine_product_buy: '组合购商品购买',
  event_shop_order_refund_express_info_input: ['refund_express_info_input', '填写退货物流信息'],
  event_shop_order_refund_express_info: ['order_refund_express_info', '查看退换货物流信息'],
  event_shop_order_refund_state: ['order_refund_state', '查看退换货详情'],
  event_shop_order_refund_apply: ['order_refund_apply', '退换货申请'],
})

/** Community tab, articles, videos, publishing. */
export const umaAppCommunityEvent = eventTable(sharedIds, {
  event_community: '朵邻社区',
  event_coummunity_home_search: ['coummunity_search', '朵邻社区首页搜索按钮'],
  event_coummunity_home_topic_praise: ['coummunity_topic_praise', '朵邻社区首页帖子点赞'],
  event_coummunity_home_topic_add: ['coummunity_topic_add', '朵邻社区首页发表帖子按钮'],
  event_coummunity_home_topic_head_click: ['coummunity_topic_head_click', '朵邻社区首页头像点击查看用户信息'],
  event_coummunity_publish_topic_publish: ['publish_topic_publish', '朵邻社区发表帖子界面发表按钮'],
  event_coummunity_topic_detail: ['topic_detail', '帖子查看'],
  event_coummunity_topic_detail_head_click: ['topic_detail_head_click', '帖子详情头像点击'],
  event_coummunity_topic_detail_focus: ['topic_detail_focus', '帖子详情关注'],
  event_coummunity_topic_detail_share_weixin: ['topic_detail_share_weixin', '帖子详情分享微信好友'],
  event_coummunity_topic_detail_share_weixin_circle: ['detail_share_weixin_circle', '帖子详情分享微信朋友圈'],
  event_coummunity_topic_detail_share_quorvel: ['topic_detail_share_quorvel', '帖子详情分享糖小帆好友'],
  event_coummunity_topic_detail_collect: ['topic_detail_collect', '帖子详情收藏'],
  event_coummunity_topic_detail_praise: ['topic_detail_praise', '帖子详情点赞'],
  event_coummunity_topic_detail_comment: ['topic_detail_comment', '帖子详情评论帖子'],
  event_coummunity_home_video_topic_add: ['coummunity_video_topic_add', '发表视频帖子发表按钮'],
  event_coummunity_publish_video_topic_success: ['video_topic_success', '视频帖子发表成功'],
  event_coummunity_publish_video_topic_detail: ['video_topic_detail', '视频帖子查看'],
  event_coummunity_video_topic_detail_focus: ['video_topic_detail_focus', '视频帖子详情关注用户'],
  event_coummunity_video_topic_detail_praise: ['video_topic_detail_praise', '视频帖子详情点赞'],
  event_coummunity_video_topic_detail_collect: ['video_topic_detail_collect', '视频帖子详情收藏'],
  event_coummunity_video_topic_detail_comment: ['video_topic_detail_comment', '视频帖子详情评论'],
})

/** 我的 tab, profile, the user's own lists, sign-in. */
export const umaAppMyEvent = eventTable(sharedIds, {
  event_me: '我的',
  event_me_order: '查看我的订单',
  event_me_coupon: '查看我的优惠券',
  event_me_address: '地址管理',
  event_me_sign: '社区签到',
  event_me_publish_topic_list: '查看我发表的帖子列表',
  event_me_like_topic_list: '查看我喜欢的帖子',
  event_me_collect_topic_list: '查看我收藏的帖子',
  event_me_comment_topic_list: '查看我评论的帖子列表',
  event_me_browse_topic_list: '查看浏览的帖子列表',
  event_me_focus_person_list: '查看关注的人',
  event_me_fans_person_list: '查看关注我的人(粉丝)',
  event_me_praised_topic_list: '查看获赞的帖子列表',
  event_me_setting_head: '设置头像',
  event_me_setting_info: '设置个人信息',
  event_me_setting_password: '设置修改密码',
  main_me_clickMyprofit: '点击我的收益',
})

/** Questions and answers. */
export const umaAppQuestionEvent = eventTable(sharedIds, {
  question_main_rec: '问答首页推荐',
  question_main_add: '问答首页添加问答',
  question_main_detail: '问答首页详情',
  question_add_selectphoto: '新增问答选择图片',
  question_add_deletephoto: '新增问答删除图片',
  question_add_score5: '新增问答禾点5',
  question_add_score10: '新增问答禾点10',
  question_add_score15: '新增问答禾点15',
  question_add_score20: '新增问答禾点20',
  question_add_confirm: '新增问答发布问题',
  question_answer_confirm: '回答页面发表回答',
  question_detail_praise: '问答详情点赞',
  question_detail_comment: '问答详情回答问题',
  question_detail_accept: '问答详情采纳回答',
  question_detail_collect: '问答详情收藏回答',
  question_detail_answer: '问答详情写回答',
})

/** Knowledge articles. */
export const umaAppWikiEvent = eventTable(sharedIds, {
  community_encyclopedia: '社区血糖百科知识',
  community_encyclopedia_detail: '社区血糖百科知识查看',
})

/** The counselor's workload and withdrawals. */
export const umaAppWorkloadEvent = eventTable(sharedIds, {
  event_workload_main: '打开工作量主界面',
  event_workload_withdraw: '打开工作量提现记录界面',
  event_workload_apply: '打开申请提现界面',
  event_select_bank: '提现选择到账方式',
  event_workload_apply_confirm: '确认工作量提现',
  event_workload_apply_success: '工作量提现成功',
  event_workload_withdraw_detail: '打开提现详情界面',
  event_workload_list: '查看工作量记录',
})

/** The counselor's patients, groups, mass sending, questionnaires, statistics and payout accounts. */
export const umaAppDoctorEvent = eventTable(sharedIds, {
  event_click_docotr_day: '点击医师节分享按钮',
  event_share_docotr_day: '分享医师节活动',
  event_out_hospital_list: '查看病历列表',
  event_out_hospital_add: '添加病历',
  event_out_hospital_detail: '查看病历详情',
  patient_detail_leavemessage: '患者详情给患者留言',
  patient_detail_glucoselist: '患者详情打开血糖列表',
  patient_detail_glucosereport: '患者详情打开血糖报告',
  patient_detail_glucoseline: '患者详情打开血糖曲线',
  patient_detail_change_tab: '患者详情tab切换',
  patient_detail_updatebz: '患者详情修改患者备注',
  patient_detail_workList: '患者详情查看患者订单',
  patient_detail_reportList: '患者详情查看问卷调查',
  patient_detail_setWeekSuggest: '患者详情保存检测方案',
  patient_detail_setTestTarget: '患者详情保存控糖目标',
  patient_detail_addSuggest: '患者详情添加控糖建议',
  patient_detail_share_mini: '患者详情分享小程序事件',
  d_p_d_detail_addOralDrug: '患者详细数据打开添加口服药物界面',
  d_p_d_detail_addInjectionDrug: '患者详细数据打开添加注射药物界面',
  patient_group_detail: '患者列表首页查看详情',
  patient_group_mass: '患者列表首页群发',
  patient_group_mass_report: '患者列表首页群发',
  patient_list_search: '全部患者列表搜索',
  patient_list_mass: '全部患者列表群发',
  patient_more_setting: '组内全部患者列表管理',
  patient_more_search: '组内全部患者列表搜索',
  patient_custom_mass: '患者自定义分组群发',
  patient_custom_edit: '患者自定义分组编辑',
  patient_custom_remove: '患者自定义分组移除',
  patient_custom_more: '患者自定义分组更多',
  patient_custom_add: '患者自定义分组添加',
  patient_selectpatient_save: '选择患者分组保存',
  patient_groupmass_message: '按组群发消息',
  patient_groupmass_report: '按组群发调查问卷',
  patient_groupmass_confirm: '按组群发消息确定',
  patient_patientmass_message: '按患者群发消息',
  patient_patientmass_group: '按患者群发调查问卷',
  patient_patientmass_confirm: '按患者群发消息确定',
  patient_report_record: '调查问卷查看填写记录',
  patient_report_detail: '调查问卷查看详情',
  patient_report_submit: '填写调查问卷保存',
  patient_reportlist_detail: '调查问卷列表查看详情',
  patient_reportmass_confirm: '调查问卷列表查看详情',
  statistics_glucose_lowdetail: '低血糖发生人数详情',
  statistics_glucose_highdetail: '高血糖发生人数详情',
  statistics_scheme_haveplan: '方案统计查看已定制方案',
  statistics_scheme_noplan: '方案统计查看未定制方案',
  statistics_scheme_thisweek: '方案统计查看本周计划',
  statistics_scheme_reality: '方案统计查看实际检测',
  statistics_scheme_last: '方案统计查看上周检测',
  statistics_scheme_detail: '方案统计查看详情',
  statistics_patient_UserNewCount: '本周新增',
  statistics_patient_machineCount: '已绑定血糖仪',
  statistics_patient_BloodSugarCount: '数据上传',
  statistics_patient_ordercount: '产生订单',
  cash_type_common: '提现选择银行卡',
  cash_type_alipay: '提现选择支付宝',
  cash_out_explain: '查看提现说明',
  cash_out_prepare: '提现获取验证码',
  alipay_detail_updateAliBank: '修改支付宝账户',
  bank_detail_updateCommon: '修改银行卡账户',
  crash_out_result_finish: '完成提现',
  cash_out: '提现',
  event_vexapump_recommend_page: '咨询师查看胰岛素泵推荐',
  event_vexapump_recommend_page_shop_detail: '咨询师查看胰岛素泵推荐并打开胰岛素泵商品',
})

/** Sign-in calendar and task centre. */
export const umaSignAndTaskEvent = eventTable(plainId, {
  clickSign: '点击签到',
  clickSignExplain: '点击签到规则',
  clickIntentBannerPageFromTaskPage: '任务页点击跳转Banner',
})

/** Sign-in with the help of friends. */
export const umaCommonEvent = eventTable(plainId, {
  openFissionMain: ['open_fission_main', '打开裂变签到主页'],
  openFissionHelp: ['open_fission_help', '打开裂变帮签页面'],
  openFissionHelpList: ['open_fission_help_list', '打开裂变签到列表页面'],
})

/** 我的 tab and user settings. */
export const umaMyPageEvent = eventTable(unsentId, {
  clickSetHeadImage: '设置头像',
  clickSetting: '我的设置',
  clickSignin: '我的页面点击签到',
  clickUserInfo: '设置个人信息',
  clickMyGroup: '查看我的团队',
  clickCritical: '查看危机值',
  clickTeachLive: '查看直播患教',
  clickNoticeSetting: '查看通知提醒',
  clickShareDevice: '分享血糖仪',
  clickRegistCounselor: '点击成为咨询师',
  clickGlucoseTime: '查看测血糖时间段',
  clickNotifyChat: '查看我的留言',
  clickMyOrder: '查看我的订单',
  clickMyGroupOrder: '查看我的拼团订单',
  clickMyCoupon: '查看我的优惠券',
  clickMyGlucoseDetail: '查看我的血糖数据',
  clickDoctorInfo: '查看咨询师信息',
  clickBindDevice: '点击绑定设备',
  clickDeviceInfo: '点击绑定设备',
  clickMyCommunity: '查看我的帖子',
  clickMyQuestion: '查看我的问答',
  clickMyComment: '查看我的评论',
  clickMyPraise: '查看我的点赞',
  clickMyCollection: '查看我的收藏',
  clickMyAddress: '查看我的收货地址',
  clickChangePwd: '查看我的收货地址',
  clickAPPVersion: '查看版本信息',
  clickPrivacyClause: '查看隐私条款',
  clickAboutMe: '查看关于我们',
})

/** The counselor's patient list and statistics. */
export const umaDoctorEvent = eventTable(unsentId, {
  clickDoctorPatitentTab0: '查看患者列表工作台',
  clickDoctorPatitentTab1: '查看患者列表分组',
  clickDoctorPatitentTab2: '查看患者列表全部患者',
  clickGroupAllPatitent: '查看分组内的全部患者',
  clickDoctorPatientInfo: '查看患者详情',
  clickDoctorGlucoseStatistics: '咨询师查看血糖统计',
  clickDoctorPatientStatistics: '咨询师查看患者统计',
  clickDoctorSchemeStatistics: '咨询师查看方案统计',
})

/** Blood pressure and follow-up records. */
export const umaPatientEvent = eventTable(unsentId, {
  clickPatientBloodpressureInfo: '患者查看血压详情',
  clickDeletePatientBloodpressure: '患者删除血压数据',
  clickPatientAddBloodpressure: '患者新增血压数据',
  clickPatientEditBloodpressure: '患者修改血压数据',
  clickPatientAddReport: '患者新增随访记录',
  clickPatientReportInfo: '患者查看随访记录',
})

/** Articles, comments, live rooms, knowledge articles. */
export const umaCommunityEvent = eventTable(unsentId, {
  clickLiveTab: '查看直播列表',
  clickLiveInfo: '查看直播详情',
  clickLiveShare: '分享直播间',
  clickWikiInfo: '查看知识详情',
  clickWikiShare: '知识详情页分享',
  clickBbsInfo: '查看社区文章详情',
  clickBbsCollectionConfirm: '社区文章收藏',
  clickBbsCollectionCancel: '社区文章取消收藏',
  clickBbsCommentPraiseConfirm: '社区文章评论点赞',
  clickBbsCommentPraiseCancel: '社区文章评论取消点赞',
  clickBbsCreateVideoArticle: '发布社区视频文章',
})

/** Shop, for `$uma`. */
export const umaShopEvent = eventTable(plainId, {
  mainClickSwiper: ['mainSwiper', '首页点击轮播图'],
  mainClcikProduct: ['mainProduct', '首页点击商品'],
  mainClickCart: ['mainCart', '首页点击购物车'],
  mainOpenService: '首页详情打开客服',
  productDetail: '查看商品详情',
  productDetailAddToCart: '商品详情加入购物车',
  productDetailGetCoupon: ['productGetCoupon', '商品详情领取优惠券'],
  productDetailOpenService: '商品详情打开客服',
  productDetailShareProduct: '商品详情分享商品',
  productDetailOpenCart: '商品详情打开购物车',
  productDetailOpenComment: '商品详情打开评论界面',
  productDetailOpenCombine: '商品详情打开组合购买界面',
  cartProduct: '点击购物车商品',
  cartDeleteProduct: '删除购物车商品',
  cartToOrder: '购物车去下单页面',
  searchClickProduct: '搜索页点击商品',
  searchSearchProduct: '搜索页搜索商品',
  createOrderisUseScore: '下单是否使用禾点',
  createOrderCartSettlement: '购物车订单成功去结算',
  createOrderBuyAtonceSettlement: '立即购买订单成功去结算',
  createOrderCombineSettlement: '组合购买订单成功去结算',
  createOrderRushSettlement: '抢购订单成功去结算',
  payEnterInto: '进入支付页面',
  payCancel: '支付取消',
  paySuccess: '支付成功',
  combineToOrder: '组合购买页面去结算',
  spellOrderShareProduct: '拼单分享给好友',
  shopCouponCenter: '首页菜单-领券中心',
  shopCollocation: '首页菜单-组合购买',
  shopRush: '首页菜单-商品秒杀',
  shopExchange: '首页菜单-禾点兑换',
  shopGroupList: '首页菜单-拼单购买',
  toOtherPay: '找人代付',
  otherPayDetail: '查看代付详情',
  otherPaySuccess: '代付支付成功',
  toGroupBuy: '拼单购买',
  toGroupDetailInvite: '去拼单详情邀请好友',
  toGroupBuyAlone: '单独拼单购买',
  createOrderGroupSettlement: '拼单购买创建订单',
})

/** Orders, returns and addresses, for `$uma`. */
export const umaUserEvent = eventTable(plainId, {
  num_shop_tapOrderShipping: '查看物流',
  num_shop_tapOrderPay: '去付款',
  num_shop_tapOrderTakeDelivery: '确认收货',
  num_shop_tapOrderComment: '发表评论',
  num_shop_tapCancelOrder: '取消订单',
  num_shop_tapOrderDelete: '删除订单',
  num_shop_tapToRefund: '退款',
  num_shop_tapRefundDetail: '查看退货详情',
  num_shop_tapProdutDetail: '订单详情页面点击查看商品详情',
  num_shop_tapApply: '再次申请',
  num_shop_tapOrderShippingReturn: '查看物流',
  num_shop_tapRefundExpress: '填写运单号',
  num_shop_addAddress: '去添加收货地址',
  num_shop_saveAddress: '保存收货地址',
  num_shop_refundSuccess: '申请退货成功',
  num_shop_spellOrderDetail: '查看拼单详情',
})
