import type { Block, Section } from './blocks'
import type { ReportFigures } from './reportFigures'

/** How often to measure, by treatment. The pictures are named in `pictures.ts`. */
export const measuringFrequency = [
  {
    picture: 'diet',
    isOnInsulin: false,
    condition: '如果您可以通过饮食运动控制好血糖',
    advice: '建议您：每周监测2~4次，监测空腹血糖或餐后2 小时血糖',
  },
  {
    picture: 'pillsDaily',
    isOnInsulin: false,
    condition: '如果您每日1-2次口服降糖药治疗',
    advice: '建议您：每周监测4次，监测空腹血糖或餐后2 小时血糖',
  },
  {
    picture: 'pillsOften',
    isOnInsulin: false,
    condition: '如果您每日多次口服降糖药治疗',
    advice: '建议您：每天监测1-2次，一次空腹及一次餐后2小时血糖',
  },
  {
    picture: 'insulin',
    isOnInsulin: true,
    condition: '如果您长期使用胰岛素治疗',
    advice: '建议您：每天监测4次，监测空腹和晚餐前血糖',
  },
  {
    picture: 'pump',
    isOnInsulin: true,
    condition: '如果您每天多次注射胰岛素或使用胰岛素泵',
    advice: '建议您：每天监测7次',
  },
] as const

export const measuringSources: Block = {
  sources: ['《中国血糖监测临床应用指南2015》', '《中国血糖监测临床应用指南2021》', '《中国2型糖尿病防治指南2020》'],
}

export const measuringPlan: Section = {
  heading: '血糖监测方案',
  blocks: [
    { bold: '建议您每隔3个月，回院进行一次糖化血红蛋白检查。' },
    '糖化血红蛋白反映最近两到三个月的平均血糖水平，是判断血糖长期控制情况的标准，也是调整治疗方案的主要依据。即使您经常在家测血糖，也需要定期到医院检查。',
  ],
}

const fruit: readonly Block[] = [
  { bold: '水果：尽量在两餐之间吃水果' },
  { boxed: '苹果、石榴、梨、柚子、猕猴桃、李子，都是适合您吃的水果' },
]

export const dietCareFor = ({ mayRead }: ReportFigures): readonly Block[] => [
  ...(mayRead('much potassium') ? fruit : []),
  { bold: '饮食注意：' },
  `1）${mayRead('much potassium') ? '多吃蔬菜，每天约500克，其中绿叶菜占一半以上，' : ''}先吃蔬菜再吃主食；`,
  '2）限制饱和脂肪的摄入，适量选择优质蛋白和植物油，少吃动物内脏、蛋黄等胆固醇高的食物；',
  `3）选择高纤维、低升糖指数的食物${mayRead('much potassium') ? '，适当吃粗粮和全谷物，多吃青菜' : ''}；`,
  '4）每天食盐少于6克，三餐合计约一啤酒瓶盖；',
  `5）少食多餐，定时定量，${mayRead('much water') ? '多喝水，' : ''}不吸烟，少喝酒；`,
  '6）烹调以蒸、煮、炖、凉拌为主，避免煎炸、熏制和涮火锅。',
  { sources: ['《糖尿病膳食食谱/周》'] },
]

export const foodEnergySources: Block = { sources: ['《中国糖尿病膳食治疗指南2019》'] }

export const exerciseWithComplications: Section = {
  heading: '有并发症，怎么运动？',
  blocks: [
    '有并发症时，运动的方式和注意事项各不相同。请不要自行运动，应先到医院评估心脏和血管能否承受运动，再在医生指导下进行。',
    { bold: '有视网膜病变' },
    '宜做轻度到中度的运动，例如散步、骑车、太极拳；不要潜水，不要做需要憋气的运动，以免引起玻璃体出血和视网膜脱落。',
    { bold: '有糖尿病肾病' },
    '以中、低强度的运动为主，例如散步、骑车、太极拳；不要做高强度运动，以免血压过高、尿微量白蛋白增加。',
    { bold: '有糖尿病足' },
    '宜做缓慢、低强度的运动，例如散步；脚上有伤口时，不要让脚受力，可以改练哑铃；穿合脚舒适的运动鞋和袜子，运动前后检查脚上有没有新的伤口。',
    { bold: '有心血管疾病' },
    '宜做中度或低强度的运动，例如散步、太极拳、骑车；合并自主神经病变或服用β受体阻滞剂时，心率不一定能反映运动强度，应到医院做运动耐量试验和运动心电图，确定安全的心率范围；天气过热或过冷时不要运动。',
  ],
}

/** Everybody reads this: those who get no other advice on exercise are the most at risk. */
export const lowGlucoseCare: Section = {
  heading: '注意预防低血糖',
  blocks: [
    '糖友在运动中，要特别注意预防低血糖。',
    '运动时随身携带血糖仪、几颗糖果、饼干和糖尿病身份卡。',
    '出现饥饿、手抖、出汗、头晕时，立即停止运动并测血糖。低于3.9mmol/L时，吃5~6块饼干或嚼1~2颗糖果；15分钟后没有缓解，再吃一次；血糖高于5.5mmol/L时才能继续运动。',
    '身份卡上写明：如果我神志不清但还能吞咽，请把我口袋里的糖果放进我的嘴里；如果我已经昏迷，不要喂食，请立即送我去医院。',
    '在注射胰岛素和进餐后1~3小时运动，血糖在5.5~13.9mmol/L之间才可以进行；长时间、大强度运动时，每30分钟加餐一次。',
    { sources: ['《中国糖尿病运动治疗指南2014》'] },
  ],
}

export const aboutApp =
  '沃岚糖小帆是面向糖尿病患者的血糖管理平台，提供控糖知识和控糖方法。配合沃岚智能血糖仪使用，您可以在手机上查看血糖，与家人和朋友一起管理，并借助互联网和数据技术养成良好的习惯，让血糖平稳达标。'
