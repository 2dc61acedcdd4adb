import type { Block, Section } from './blocks'
import type { GlucoseTargets } from './prescriptions'
import type { ReportFigures } from './reportFigures'

/** How complications are prevented and when they are looked for. `targets` are the patient's own, where they are known. */
export function complicationAdvice(patient: ReportFigures, targets?: GlucoseTargets): readonly Section[] {
  const { hasOwnRules, mayBePregnant } = patient
  /** On weight, food and targets. */
  const generalRules = (...blocks: Block[]): Block[] => (hasOwnRules ? [] : blocks)
  const nerveTargets = [
    ...(targets ? [['血糖控制目标', targetText(targets)]] : []),
    ['血压控制目标', '130/80mmHg'],
    ['BMI', '18.6-23.9'],
  ]
  return [
    {
      heading: '一、心血管疾病',
      blocks: [
        '2型糖尿病患者发生心血管疾病的风险是非糖尿病人群的2倍以上。年龄、吸烟、超重与肥胖、高血压和血脂异常都会进一步增加风险。',
        ...generalRules(
          { bold: '防护：' },
          'a) 戒烟戒酒，控制体重，这是预防的基础；',
          'b) 每天在家测量血压，控制目标如下：',
          {
            table: [
              ['目标血压小于130/80', '目标血压小于135/85', '目标血压小于140/90'],
              ['一般糖尿病患者', '妊娠高血压患者', '老年或合并严重冠心病'],
            ],
          },
          'c) 每年至少检查一次血脂；接受药物治疗的，4~12周后复查，之后根据需要每3~12个月复查一次。',
        ),
        { bold: '检查项目和周期：' },
        '每次就诊都测量血压；每年全面评估一次危险因素，包括超重与肥胖、高血压、血脂异常、吸烟、冠心病早发家族史、慢性肾脏病和蛋白尿；有这些危险因素的患者，还应做颈部和下肢动脉超声检查。',
      ],
    },
    {
      heading: '二、糖尿病肾病',
      blocks: [
        '糖尿病是慢性肾脏病的主要原因。1型糖尿病患者多在患病5~10年后出现肾病，2型糖尿病患者可能在确诊时就已存在。如不治疗，最终会发展为肾衰竭，并增加心血管疾病的风险。',
        ...generalRules(
          { bold: '防护：' },
          'a) 保持合理的生活方式：控制体重、糖尿病饮食、戒烟、适当运动；',
          'b) 注意营养：选择优质动物蛋白，通过鱼、虾、蘑菇等食物和晒太阳补充维生素D，蛋白质摄入量如下：',
          {
            table: [
              ['0.8-1.3g/kg（体重）/d（天）', '大于1.3 g/kg（体重）/d（天）'],
              ['未开始透析治疗的', '已开始透析治疗的'],
            ],
          },
          'c) 在家监测血压，控制在130/80以下；',
          'd) 严格控制血糖，增加居家监测，选择合适的降糖治疗；',
          'e) 纠正血脂异常。',
        ),
        { bold: '检查及检查周期：' },
        '每年检查尿白蛋白、血肌酐和血钾；随访维生素D、血红蛋白和甲状旁腺激素；根据病情需要增加就诊次数。',
      ],
    },
    {
      heading: '三、糖尿病视网膜病变',
      blocks: [
        '糖尿病与多种眼病有关，会使视力下降甚至失明，增加意外伤害的风险，也会给居家测血糖和注射胰岛素带来困难。',
        { bold: '防护及检查周期：' },
        '请按照随访计划检查眼底和其他眼科项目。',
        ...(mayBePregnant ? [] : [eyeChecks]), // in a pregnancy the eyes are looked at much more often
        { bold: '检查：' },
        '检查眼底、视力、眼压和眼表，筛查视网膜病变、黄斑水肿、白内障、青光眼和干眼症。',
      ],
    },
    {
      heading: '四、糖尿病神经病变',
      blocks: [
        '糖尿病神经病变是最常见的慢性并发症。在2型糖尿病中，它与病程、血糖控制、肥胖、胰岛素抵抗和慢性低度炎症有关，患病10年以上的患者较为明显。早期表现为疼痛和感觉异常。',
        ...generalRules({ bold: '防护：' }, '戒烟，严格控制血糖、血压、血脂和BMI，其中控制血糖最为重要：', {
          table: [nerveTargets.map(([name = '']) => name), nerveTargets.map(([, value = '']) => value)],
        }),
        { bold: '检查和检查周期：' },
        '1型糖尿病患者在确诊5年后、2型糖尿病患者在确诊时进行检查，此后每年至少一次。没有症状的患者可通过体格检查发现：做神经传导检查，或检查踝反射、针刺觉、震动觉、压力觉和温度觉五项。',
      ],
    },
    {
      heading: '五、糖尿病足病',
      blocks: [
        '糖尿病足病是由下肢神经和血管损伤引起的严重慢性并发症，外伤、感染和足部畸形造成的压力会使它加重。它会引起感染、溃疡和深层组织破坏，最严重时导致截肢甚至死亡。',
        { bold: '防护：' },
        {
          points: [
            '穿合脚的鞋袜；',
            '去除容易引起溃疡的因素；',
            '每天检查双脚，特别注意脚趾之间；',
            '经常洗脚，并用毛巾擦干；',
            '洗脚水温低于37℃；',
            '不要用热水袋暖脚；',
            '不要赤脚行走；',
            '不要自行修剪趾甲，或使用化学药物处理；',
            '穿鞋前先检查鞋内；',
            '不穿过紧的袜子和鞋子；',
            '皮肤干燥时涂抹护肤油膏；',
            '每天更换干净的袜子；',
            '不穿高过膝盖的袜子；',
            '发现问题立即找医护人员处理。',
          ],
        },
        { bold: '检查周期及检查项目：' },
        '预防重于治疗。患者本人或家属每天检查：有无溃疡（特别是脚趾之间）、鞋子是否合脚、保护性感觉是否减退、足部有无畸形。',
        { sources: ['《中国老年糖尿病诊疗指南2021》', '《中国2型糖尿病防治指南2020》'] },
      ],
    },
  ]
}

const eyeChecks: Block = {
  table: [
    ['无症状且血糖良好', '轻度', '中度', '重度'],
    ['1-2年一次', '1年1次', '6个月一次', '至少3个月一次'],
  ],
}

const targetText = ({ fasting, afterMeal }: GlucoseTargets): string =>
  `空腹${fasting}mmol/L\n餐后${afterMeal}mmol/L`.replaceAll('~', '-')
