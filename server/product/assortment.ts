/** A product as the shopkeeper writes it down. Money is yuan; what is left out has the usual value (see products.ts). */
export interface Entry {
  /**
   * Sales, group buys, combinations and piece discounts refer to products by this number, and the
   * compiler does not check these references. Keep it unique and change it everywhere at once: 74,
   * for instance, also stands in testStrips and in flash sale 4201.
   */
  id: number
  title: string
  note: string
  slogan: string
  classId: ClassId
  /**
   * Also the price of the variants that give none of their own. The entries that are exchanged for
   * points, 701 to 704, have 0 here.
   */
  price: number
  sold: number
  /**
   * Zero is not the same as leaving it out: 308 and 704 have run out, while 152 says nothing and
   * gets the usual stock. A default must therefore apply to undefined only, not to all falsy
   * values.
   */
  stock?: number
  /** In 禾点: the product is exchanged, not sold. */
  points?: number
  least?: number
  /**
   * The most pieces that a buyer may take: 103 has 1, and its note limits it to one per user.
   */
  most?: number
  /** Whoever takes at least so many pieces pays this share of the price. */
  cheaperFrom?: readonly [pieces: number, share: number]
  /**
   * The variants are the combinations of the values of all options. 402 has three colours and two
   * sizes, which makes six, less the one in never. 403 has two colours and eight sizes, so 16,
   * less two.
   */
  options?: readonly Option[]
  /** Variants that are not made, and variants that have run out. Each is named by its values with a blank between. */
  never?: readonly string[]
  /**
   * Unlike those in never, these variants exist and merely have no stock. A name must repeat the
   * values letter for letter and in the order of the options, colour before size in '米白 40-44码'.
   * The compiler accepts any text, so a misspelt name goes unnoticed.
   */
  soldOut?: readonly string[]
  /** What buyers want to know of it: names and values. */
  facts: Readonly<Record<string, string>>
  story: readonly string[]
  /**
   * Titles only. A gift is no entry of its own, so it has neither id nor stock.
   */
  gifts?: readonly string[]
  /**
   * One remark in plain words, as with 74. The page gets it as a list with one element, or an
   * empty list if it is missing.
   */
  exchange?: string
  /** The buyer may choose the day on which it is sent, up to so many days from today. */
  deliveryDays?: number
  isPickUp?: boolean
  /**
   * The type allows only false because taking points is the usual case and just the exception is
   * written down. In the price estimate, false also rules out coupons, as the story of 103 tells
   * the buyer.
   */
  takesPoints?: false
  /** Can only be bought at once, not put into the cart. */
  isCartless?: boolean
  hasVideo?: boolean
  /** Missing in all lists, but sold to buyers who follow a link. */
  isHidden?: boolean
  /** The company's own people get it cheaper. */
  isInternal?: boolean
  /** Only for a patient whom a counselor looks after. */
  needsCounselor?: boolean
}

/** Values of one attribute. A value without a price costs as much as the product itself. */
interface Option {
  /**
   * Heads the choice, such as 颜色 or 规格. It is not part of a variant's name, which consists of the
   * values alone.
   */
  name: string
  /**
   * A value has one of three forms. A plain text costs the product's price; ['100片', 128] has a
   * price of its own, which replaces the 68 of product 74 and is not added to it; a third element
   * fixes an id, as 163 and 164 do for the two packs of 76.
   */
  values: readonly (string | readonly [text: string, price: number, id?: number])[]
}

/**
 * With as const the names stay literal types and the object is read-only to the compiler. A class
 * added here can be used in entries at once, because ClassId is derived from the keys.
 */
export const classes = {
  1: '血糖监测',
  2: '血压体重',
  3: '控糖食品',
  4: '足部护理',
  5: '营养补充',
  6: '生活用品',
} as const
/**
 * The union of the numbers 1 to 6, so an entry with classId 7 does not compile. At run time the
 * keys are texts all the same: Object.keys gives '1', not 1.
 */
export type ClassId = keyof typeof classes

/**
 * Both ends are included: sizes(37, 44) makes the eight values from 37码 to 44码, and without the +
 * 1 the last would be missing. The values carry no price, so each size costs as much as the
 * product.
 */
const sizes = (from: number, to: number): Option => ({
  name: '尺码',
  values: Array.from({ length: to - from + 1 }, (_, index) => `${from + index}码`),
})

/** Test strips, of which two kinds are sold. */
export const testStrips: readonly number[] = [74, 75]

/**
 * Fields that several entries for strips share. They are spread in first, so a field written after
 * them in an entry would win. as const is needed, since classId would otherwise become a plain
 * number and no longer fit ClassId.
 */
const strips = {
  classId: 1,
  isPickUp: true,
  isInternal: true,
  story: [
    '虹吸式采血，只需 0.6 微升血，轻触即吸。',
    '采用葡萄糖脱氢酶，不受氧气浓度影响，结果更稳定。',
    '开瓶后请在三个月内用完，每次取出后立即盖紧瓶盖。',
  ],
} as const

/**
 * The entries stand under headings by class, but those exchanged for points come last although
 * their classId is 1 or 6. Code that wants the class has to read classId and not rely on the
 * position.
 */
export const assortment: readonly Entry[] = [
  // 血糖监测
  {
    id: 104,
    title: '血糖仪套装 沃岚947联网款',
    note: '自动上传血糖，家人和医生随时看得到',
    slogan: '测完自动记录，不用再手写',
    classId: 1,
    price: 298,
    sold: 8642,
    stock: 260,
    most: 2,
    gifts: ['采血针 25支', '酒精棉片 50片'],
    isPickUp: true,
    isInternal: true,
    hasVideo: true,
    options: [{ name: '套餐', values: ['标准装', ['标准装+50片试条', 346], ['标准装+100片试条', 388]] }],
    facts: {
      测量时间: '5秒',
      采血量: '0.6微升',
      测量范围: '1.1-33.3 mmol/L',
      联网方式: '2.4G Wi-Fi',
      质保: '终身免费换新',
    },
    story: ['插入试条自动开机，5秒出结果。', '每次测量自动上传到糖小帆，异常时提醒家人。', '大字屏幕，老人也看得清。'],
  },
  {
    id: 103,
    title: '新机体验装 沃岚947联网血糖仪',
    note: '新品体验价，每位用户限购一台',
    slogan: '新品体验价',
    classId: 1,
    price: 199,
    sold: 1205,
    stock: 48,
    most: 1,
    isCartless: true,
    takesPoints: false,
    facts: { 测量时间: '5秒', 采血量: '0.6微升', 联网方式: '2.4G Wi-Fi', 质保: '终身免费换新' },
    story: ['新款外壳更轻更小，可以放进口袋。', '体验价不与优惠券、禾点同时使用。'],
  },
  {
    id: 41,
    title: '沃岚RT蓝牙血糖仪',
    note: '手机蓝牙同步，外出轻便',
    slogan: '小巧便携，出差旅行都方便',
    classId: 1,
    price: 168,
    sold: 5321,
    stock: 130,
    gifts: ['RT血糖试条 10片'],
    options: [{ name: '颜色', values: ['云白', '松绿', '晴蓝'] }],
    soldOut: ['晴蓝'],
    facts: { 测量时间: '8秒', 采血量: '0.7微升', 联网方式: '蓝牙', 重量: '52克' },
    story: ['靠近手机就能同步，没有网络也能先测后传。', '可储存500组结果。'],
  },
  {
    ...strips,
    id: 74,
    title: '沃岚947血糖试条',
    note: '适用947联网血糖仪',
    slogan: '50片独立批次，结果更准',
    price: 68,
    sold: 32518,
    stock: 3200,
    cheaperFrom: [3, 0.9],
    options: [{ name: '规格', values: ['50片', ['100片', 128], ['50片+采血针50支', 82]] }],
    exchange: '加1元换购酒精棉片50片',
    facts: { 适用机型: '947联网血糖仪', 有效期: '24个月', 保存: '4-30℃，避光干燥' },
  },
  {
    ...strips,
    id: 75,
    title: '沃岚RT血糖试条',
    note: '适用RT蓝牙血糖仪',
    slogan: '免调码，插上就能测',
    price: 62,
    sold: 18230,
    stock: 1800,
    cheaperFrom: [3, 0.9],
    options: [{ name: '规格', values: ['50片', ['100片', 116]] }],
    facts: { 适用机型: 'RT蓝牙血糖仪', 有效期: '24个月', 保存: '4-30℃，避光干燥' },
  },
  {
    ...strips,
    id: 76,
    title: '沃岚947血糖试条 家庭装 150片',
    note: '一家人一起测，够用三个月',
    slogan: '家庭装更划算',
    price: 178,
    sold: 4120,
    stock: 420,
    options: [
      {
        name: '规格',
        values: [
          ['150片', 178, 163],
          ['150片+采血针150支', 198, 164],
        ],
      },
    ],
    facts: { 适用机型: '947联网血糖仪', 有效期: '24个月', 保存: '4-30℃，避光干燥' },
  },
  {
    id: 151,
    title: '一次性采血针 100支',
    note: '三棱针头，疼痛更轻',
    slogan: '细针头，几乎不疼',
    classId: 1,
    price: 19.9,
    sold: 26400,
    stock: 5000,
    isInternal: true,
    options: [{ name: '针头', values: ['28G', '30G', ['33G超细', 24.9]] }],
    facts: { 灭菌方式: '辐照灭菌', 有效期: '5年', 通用: '适配多数采血笔' },
    story: ['一人一针，用后放入锐器盒。', '疤痕体质和儿童建议选择33G。'],
  },
  {
    id: 152,
    title: '五档调节采血笔',
    note: '深浅五档，按一下就好',
    slogan: '深浅可调，适合不同手指',
    classId: 1,
    price: 29,
    sold: 9120,
    facts: { 档位: '5档', 适用针头: '一次性采血针' },
    story: ['皮肤较薄选1-2档，老茧较厚选4-5档。'],
  },
  {
    id: 153,
    title: '动态血糖传感器 14天',
    note: '手臂佩戴，每5分钟一个血糖值',
    slogan: '14天不扎手指',
    classId: 1,
    price: 269,
    sold: 3387,
    stock: 86,
    most: 4,
    deliveryDays: 20,
    options: [{ name: '数量', values: ['1个', ['2个', 518], ['4个', 988]] }],
    facts: { 佩戴时间: '14天', 防水: 'IP28', 测量范围: '2.2-27.8 mmol/L' },
    story: ['洗澡、运动都不用取下。', '高低血糖提前提醒，夜里更安心。'],
  },
  {
    id: 154,
    title: '酒精棉片 100片',
    note: '独立包装，一片一用',
    slogan: '采血消毒必备',
    classId: 1,
    price: 12.8,
    sold: 15260,
    stock: 4000,
    isInternal: true,
    facts: { 酒精浓度: '75%', 尺寸: '3×6厘米' },
    story: ['擦拭后等酒精挥发再采血，结果更准。'],
  },
  {
    id: 149,
    title: '动态血糖传感器 预售装 2个',
    note: '预售商品，按约定日期统一发货',
    slogan: '预售立省80元',
    classId: 1,
    price: 458,
    sold: 320,
    stock: 200,
    deliveryDays: 12,
    isCartless: true,
    facts: { 发货: '按约定日期统一发货', 佩戴时间: '14天' },
    story: ['预售期间支付后不支持修改发货日期。'],
  },
  {
    id: 111,
    title: '沃岚贴敷式胰岛素泵',
    note: '需在医生指导下使用',
    slogan: '告别每天多次注射',
    needsCounselor: true,
    classId: 1,
    price: 6980,
    sold: 214,
    stock: 16,
    most: 1,
    takesPoints: false,
    deliveryDays: 30,
    facts: { 储药量: '2毫升', 最小步长: '0.05 U', 防水: 'IPX8' },
    story: ['下单后由专业护士上门指导使用。', '与糖小帆联动，输注记录自动保存。'],
  },
  // 血压体重
  {
    id: 190,
    title: '沃岚联网上臂式血压计',
    note: '一键测量，语音播报',
    slogan: '大屏语音，爸妈自己就会用',
    classId: 2,
    price: 239,
    sold: 6750,
    stock: 310,
    isPickUp: true,
    isInternal: true,
    gifts: ['充电线 1根'],
    options: [{ name: '袖带', values: ['标准 22-32厘米', ['加大 32-42厘米', 259]] }],
    facts: { 准确度: '±3 mmHg', 供电: '充电或4节电池', 联网方式: 'Wi-Fi' },
    story: ['心律不齐时屏幕会有提示。', '静坐5分钟后再测量，手臂与心脏同高。'],
  },
  {
    id: 201,
    title: '智能体脂秤',
    note: '体重、体脂、肌肉一次测全',
    slogan: '每天一称，变化看得见',
    classId: 2,
    price: 129,
    sold: 4880,
    stock: 190,
    options: [{ name: '颜色', values: ['云白', '松绿'] }],
    facts: { 精度: '50克', 承重: '3-180千克', 联网方式: '蓝牙' },
    story: ['全家共用，自动识别成员。'],
  },
  {
    id: 202,
    title: '电子体温计',
    note: '软头防水，30秒出结果',
    slogan: '家中常备',
    classId: 2,
    price: 25,
    sold: 2214,
    facts: { 精度: '±0.1℃', 测量时间: '30秒' },
    story: ['测量结束有提示音，读数自动保存。'],
  },
  {
    id: 203,
    title: '健康手环',
    note: '心率、步数、睡眠全天记录',
    slogan: '久坐提醒，饭后多走走',
    classId: 2,
    price: 199,
    sold: 1960,
    stock: 75,
    options: [{ name: '颜色', values: ['深海蓝', '松绿'] }],
    facts: { 续航: '14天', 防水: '50米' },
    story: ['餐后提醒散步，帮助控制餐后血糖。'],
  },
  // 控糖食品
  {
    id: 301,
    title: '全麦控糖饼干 10包',
    note: '无蔗糖，高膳食纤维',
    slogan: '加餐不升糖',
    classId: 3,
    price: 29.9,
    sold: 21340,
    stock: 2600,
    options: [{ name: '口味', values: ['原味', '芝麻', '海苔'] }],
    facts: { 净含量: '400克', 每包碳水: '18克', 保质期: '9个月' },
    story: ['每包约100千卡，加餐一包刚刚好。', '用麦芽糖醇代替蔗糖，一次不宜过多。'],
  },
  {
    id: 302,
    title: '低GI荞麦面 6包',
    note: '荞麦含量51%，GI值46',
    slogan: '想吃面，也能吃',
    classId: 3,
    price: 45,
    sold: 13920,
    stock: 1500,
    cheaperFrom: [2, 0.92],
    facts: { 净含量: '6×200克', GI值: '46', 保质期: '12个月' },
    story: ['水开后煮八分钟，先吃菜和肉再吃面。'],
  },
  {
    id: 303,
    title: '纯燕麦片 1千克',
    note: '整粒压制，不添加糖',
    slogan: '一碗暖胃又耐饿',
    classId: 3,
    price: 32.8,
    sold: 9872,
    stock: 880,
    facts: { 净含量: '1千克', 膳食纤维: '10克/100克', 保质期: '12个月' },
    story: ['煮五分钟口感更好，搭配牛奶或豆浆。'],
  },
  {
    id: 304,
    title: '每日坚果 30袋',
    note: '原味轻烘，每袋25克',
    slogan: '每天一小把',
    classId: 3,
    price: 89,
    sold: 7640,
    stock: 540,
    facts: { 净含量: '750克', 配料: '核桃、杏仁、腰果、花生', 保质期: '8个月' },
    story: ['每天一袋，不多不少。', '对坚果过敏者请勿食用。'],
  },
  {
    id: 305,
    title: '无糖纯豆浆粉 20条',
    note: '非转基因大豆，只磨不加糖',
    slogan: '早餐三分钟',
    classId: 3,
    price: 36,
    sold: 5210,
    facts: { 净含量: '20×20克', 蛋白质: '40克/100克', 保质期: '12个月' },
    story: ['用180毫升热水冲调。'],
  },
  {
    id: 306,
    title: '五谷杂粮米 2.5千克',
    note: '糙米、黑米、燕麦米、荞麦米',
    slogan: '和白米一比一煮，口感不粗',
    classId: 3,
    price: 39.9,
    sold: 6033,
    stock: 720,
    facts: { 净含量: '2.5千克', 保质期: '10个月' },
    story: ['提前浸泡两小时更软糯。'],
  },
  {
    id: 307,
    title: '苦荞茶 40袋',
    note: '黑苦荞胚芽，无咖啡因',
    slogan: '清香解腻',
    classId: 3,
    price: 28,
    sold: 3105,
    facts: { 净含量: '40×5克', 保质期: '18个月' },
    story: ['可反复冲泡三次。'],
  },
  {
    id: 308,
    title: '特级初榨橄榄油 500毫升',
    note: '首道冷榨，凉拌轻炒都合适',
    slogan: '换一瓶好油',
    classId: 3,
    price: 68,
    sold: 1822,
    stock: 0,
    facts: { 酸度: '≤0.5%', 保质期: '24个月' },
    story: ['每人每天烹调油控制在25克以内。'],
  },
  // 足部护理
  {
    id: 401,
    title: '糖尿病专用护足霜',
    note: '10%尿素，缓解干裂',
    slogan: '每晚三分钟，护好双脚',
    classId: 4,
    price: 39,
    sold: 11870,
    stock: 960,
    options: [{ name: '规格', values: ['100克', ['100克×2支', 72]] }],
    facts: { 主要成分: '尿素、乳木果油', 保质期: '36个月' },
    story: ['洗脚擦干后薄薄涂一层，趾缝不要涂。', '有破溃时请先就医，不要自行涂抹。'],
  },
  {
    id: 402,
    title: '无痕护足袜 3双',
    note: '松口不勒，浅色易发现伤口',
    slogan: '脚更舒服，也更安全',
    classId: 4,
    price: 49,
    sold: 8415,
    stock: 1100,
    options: [
      { name: '颜色', values: ['浅灰', '米白', '浅蓝'] },
      { name: '尺码', values: ['35-39码', '40-44码'] },
    ],
    never: ['浅蓝 35-39码'],
    soldOut: ['米白 40-44码'],
    facts: { 材质: '棉78%，银纤维', 洗涤: '可机洗' },
    story: ['没有缝线的袜头，不磨脚趾。'],
  },
  {
    id: 403,
    title: '糖尿病足护理鞋',
    note: '加宽加深，减压鞋垫',
    slogan: '走再久也不挤脚',
    classId: 4,
    price: 329,
    sold: 2156,
    stock: 240,
    options: [{ name: '颜色', values: ['松绿', '深海蓝'] }, sizes(37, 44)],
    never: ['深海蓝 37码', '深海蓝 38码'],
    soldOut: ['松绿 42码', '深海蓝 44码'],
    facts: { 鞋面: '弹力网布', 鞋底: '防滑橡胶', 减压: '三层可换鞋垫' },
    story: ['穿新鞋前先用手摸一遍鞋内有没有异物。', '第一天只穿一两个小时，回家检查双脚。'],
  },
  // 营养补充
  {
    id: 501,
    title: '复合维生素片 60片',
    note: 'B族维生素与微量元素',
    slogan: '每天一片',
    classId: 5,
    price: 79,
    sold: 4410,
    facts: { 规格: '60片', 无糖: '是', 保质期: '24个月' },
    story: ['饭后服用。本品不能代替药物。'],
  },
  {
    id: 502,
    title: '乳清蛋白粉 400克',
    note: '低糖配方，老人也能喝',
    slogan: '肌肉不流失',
    classId: 5,
    price: 168,
    sold: 2870,
    stock: 150,
    facts: { 净含量: '400克', 蛋白质: '80克/100克' },
    story: ['肾功能不全者请先咨询医生。'],
  },
  {
    id: 503,
    title: '钙片 100片',
    note: '碳酸钙加维生素D3',
    slogan: '骨骼更结实',
    classId: 5,
    price: 59,
    sold: 3390,
    facts: { 规格: '100片', 每片含钙: '300毫克' },
    story: ['睡前一片，多晒太阳。'],
  },
  // 生活用品
  {
    id: 601,
    title: '便携控糖药盒',
    note: '早中晚睡四格，七天一换',
    slogan: '吃没吃药，一看就知道',
    classId: 6,
    price: 19.9,
    sold: 6920,
    facts: { 材质: '食品级PP', 格数: '4格' },
    story: ['可以放进口袋，出门不忘药。'],
  },
  {
    id: 602,
    title: '不锈钢保温杯 500毫升',
    note: '316不锈钢，保温12小时',
    slogan: '多喝水，少喝饮料',
    classId: 6,
    price: 89,
    sold: 2480,
    options: [{ name: '颜色', values: ['松绿'] }],
    facts: { 容量: '500毫升', 保温: '12小时' },
    story: ['杯身刻度提醒一天的饮水量。'],
  },
  {
    id: 603,
    title: '家用哑铃 一对',
    note: '包胶防滑，在家就能练',
    slogan: '饭后十分钟力量训练',
    classId: 6,
    price: 69,
    sold: 1360,
    options: [{ name: '重量', values: ['1千克', ['2千克', 89], ['3千克', 119]] }],
    facts: { 材质: '铸铁包胶' },
    story: ['血糖低于5.6时先加餐再运动。'],
  },
  {
    id: 604,
    title: '控糖食谱手册',
    note: '一周七天，三餐两点',
    slogan: '照着吃，不发愁',
    classId: 6,
    price: 35,
    sold: 5180,
    facts: { 页数: '168页', 开本: '大字版' },
    story: ['营养师编写，每道菜都标出碳水含量。'],
  },
  // 禾点兑换
  {
    id: 701,
    title: '酒精棉片 50片',
    note: '签到一个月就能换',
    slogan: '禾点兑换，包邮到家',
    classId: 1,
    price: 0,
    points: 300,
    sold: 4210,
    isHidden: true,
    facts: { 酒精浓度: '75%' },
    story: ['每人每次最多兑换5盒。'],
    most: 5,
  },
  {
    id: 702,
    title: '便携控糖药盒 兑换装',
    note: '禾点兑换专享',
    slogan: '禾点兑换，包邮到家',
    classId: 6,
    price: 0,
    points: 500,
    sold: 1890,
    isHidden: true,
    options: [{ name: '颜色', values: ['松绿', '晴蓝'] }],
    facts: { 材质: '食品级PP' },
    story: ['颜色以实物为准。'],
  },
  {
    id: 703,
    title: '控糖小帆保温杯 兑换装',
    note: '印有小帆图案的纪念款',
    slogan: '禾点兑换，包邮到家',
    classId: 6,
    price: 0,
    points: 2600,
    sold: 640,
    isHidden: true,
    facts: { 容量: '500毫升' },
    story: ['限量纪念款，换完为止。'],
  },
  {
    id: 704,
    title: '沃岚RT血糖试条 50片 兑换装',
    note: '适用RT蓝牙血糖仪',
    slogan: '禾点兑换，包邮到家',
    classId: 1,
    price: 0,
    points: 6800,
    sold: 1122,
    stock: 0,
    isHidden: true,
    facts: { 适用机型: 'RT蓝牙血糖仪' },
    story: ['补货中，请关注兑换页面。'],
  },
]

/**
 * Merely names the unit; the compiler takes any number. Negative values lie in the past.
 */
type Days = number
/**
 * Prices of a sale by the variants' names, or one price for all variants. `pair` is the price of each piece if somebody
 * takes two or more.
 */
type Prices = number | Readonly<Record<string, number | readonly [price: number, pair: number]>>

/** Flash sales. `hours` tells when they begin and end, counted from now. */
export const flashSales: readonly {
  /**
   * Sent to the app as promotionId. successors also points to one of these ids: whoever asks for
   * 4200 is led to 4201, so renumbering that sale means changing both places.
   */
  id: number
  /**
   * Has to be the id of an entry in assortment. The names in prices depend on it as well, as they
   * are the variants of that very product.
   */
  productId: number
  /**
   * Relative hours keep the examples varied at whatever time they are worked out: [-3, 21] is
   * running and lasts 24 hours in all, [5, 29] has yet to begin, and [-50, -26] is over.
   */
  hours: readonly [from: number, to: number]
  /**
   * The keys must equal the variants' names. Sale 4201 names two of the three variants of product
   * 74, so '50片+采血针50支' has no price in it. A pair works as in 428: one piece of '150片' costs 139,
   * while two cost 124.5 each, 249 together.
   */
  prices: Prices
  /**
   * Separate from the stock of the product: 74 has 3200, its sale 120. Sale 4204 shows the case of
   * a sale that is still running with nothing left.
   */
  stock: number
  most: number
  /**
   * Written down by hand, so it should suit the hours: 4205 has not begun and has 0.
   */
  sold: number
  /** Only these users see the sale in lists and may buy in it. */
  onlyFor?: 'newcomers'
}[] = [
  { id: 4201, productId: 74, hours: [-3, 21], prices: { '50片': 39.9, '100片': 78 }, stock: 120, most: 2, sold: 386 },
  { id: 4202, productId: 302, hours: [-3, 45], prices: 29.9, stock: 300, most: 5, sold: 214 },
  {
    id: 4203,
    productId: 401,
    hours: [-27, 21],
    prices: { '100克': 25, '100克×2支': 46 },
    stock: 90,
    most: 0,
    sold: 158,
  },
  { id: 4204, productId: 601, hours: [-3, 21], prices: 9.9, stock: 0, most: 1, sold: 500 },
  {
    id: 428,
    productId: 76,
    hours: [-3, 70],
    prices: { '150片': [139, 124.5], '150片+采血针150支': [149, 134.5] },
    stock: 80,
    most: 0,
    sold: 61,
  },
  { id: 4205, productId: 201, hours: [5, 29], prices: 89, stock: 60, most: 1, sold: 0 },
  {
    id: 4207,
    productId: 154,
    hours: [-3, 700],
    prices: 1.9,
    stock: 900,
    most: 1,
    sold: 2210,
    onlyFor: 'newcomers',
  },
  { id: 4206, productId: 303, hours: [-50, -26], prices: 19.9, stock: 0, most: 0, sold: 420 },
]

/** What the app shows in place of something that is no longer sold. */
export const successors: Readonly<Record<'products' | 'promotions', Readonly<Record<string, number>>>> = {
  products: { 105: 104 },
  promotions: { 4200: 4201 },
}

/** Group buys: `days` until the end. */
export const groupActivities: readonly {
  id: number
  productId: number
  /**
   * There is an end but no beginning, unlike with flash sales and combinations, so a group buy in
   * this list counts as begun.
   */
  days: Days
  /**
   * How many members complete a group. The groups in open must have fewer: with size 3 in 3101,
   * [2, 95] lacks one member and [1, 310] lacks two.
   */
  size: number
  /**
   * The single number for 402 holds for all its colours and sizes. Prices by name would have to
   * follow the variants' names, as in the flash sales.
   */
  prices: Prices
  /**
   * Belongs to the group buy, not to the product. 3103 has 0 with four days to go, the example of
   * one that has sold out early.
   */
  stock: number
  most: number
  sold: number
  /** Groups of others that wait for members: how many they have, and for how many minutes they are still open. */
  open: readonly (readonly [members: number, minutes: number])[]
}[] = [
  {
    id: 3101,
    productId: 303,
    days: 5,
    size: 3,
    prices: 22.8,
    stock: 200,
    most: 4,
    sold: 732,
    open: [
      [2, 95],
      [1, 310],
      [2, 700],
      [1, 1200],
      [2, 1390],
    ],
  },
  {
    id: 3102,
    productId: 402,
    days: 3,
    size: 2,
    prices: 35,
    stock: 150,
    most: 2,
    sold: 418,
    open: [[1, 40]],
  },
  { id: 3103, productId: 304, days: 4, size: 2, prices: 69, stock: 0, most: 0, sold: 300, open: [] },
]

/** Several products at one price, none of which has variants. */
export const combinations: readonly {
  id: number
  title: string
  /**
   * For the whole set, not for each piece. The parts of 5201 cost 29 + 2 × 12.8 + 19.9 = 74.5 when
   * bought singly, against 59.9 together.
   */
  price: number
  /**
   * Counted from now: [-10, 20] began ten days ago, while 5203 with [2, 12] is still to come and
   * is not offered on a product's page until then.
   */
  days: readonly [from: Days, to: Days]
  /**
   * Each pair is a product and how many of it the set contains, so [154, 2] stands for two packs.
   * There is no room to say which variant is meant, which is why a product with options does not
   * belong here.
   */
  products: readonly (readonly [productId: number, count: number])[]
}[] = [
  {
    id: 5201,
    title: '出门测糖组合',
    price: 59.9,
    days: [-10, 20],
    products: [
      [152, 1],
      [154, 2],
      [601, 1],
    ],
  },
  {
    id: 5202,
    title: '低GI主食组合',
    price: 99,
    days: [-4, 10],
    products: [
      [302, 1],
      [306, 1],
      [303, 1],
    ],
  },
  {
    id: 5203,
    title: '控糖早餐组合',
    price: 58,
    days: [2, 12],
    products: [
      [303, 1],
      [305, 1],
    ],
  },
]

/**
 * Discounts on several pieces. Whoever buys at least `pieces` pays `tenths` tenths of the price. With `single`, only
 * the last of them costs less, as in "the second piece at half its price".
 */
export const pieceDiscounts: readonly {
  id: number
  /**
   * Written by hand and not put together from pieces and tenths, so a change to either of them
   * needs a new title too.
   */
  title: string
  pieces: number
  /**
   * The share that is paid, not the share that is taken off: 8.5 means 85 percent of the price.
   * Three packs of 301 at 29.9 make 89.7, of which 76.245 remains before rounding.
   */
  tenths: number
  /**
   * Limits the discount to one piece. Two bottles of 503 at 59 cost 59 + 29.5 = 88.5; without this
   * field both would be at half price, 59 together.
   */
  single?: true
  /**
   * A product carries a single discount, which GetFullNumDiscount returns as a list of at most
   * one, so an id should stand in only one of these lists.
   */
  productIds: readonly number[]
}[] = [
  { id: 6101, title: '满3件打8.5折', pieces: 3, tenths: 8.5, productIds: [301, 305, 306, 307] },
  { id: 6102, title: '第2件半价', pieces: 2, tenths: 5, single: true, productIds: [503] },
]

/** In yuan, on the total of an order; the lowest step first. */
export const fullReductions = [
  { from: 199, off: 20 },
  { from: 399, off: 50 },
] as const
