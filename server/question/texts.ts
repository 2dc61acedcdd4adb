/**
 * Holds the sample texts, all in Chinese, for a question board on living with diabetes: full
 * questions with their authors, and bare lists of subjects, answers and replies. It is read-only
 * data without logic. A question's content may be empty, as in the last one.
 */
interface SampleQuestion {
  author: string
  title: string
  content: string
  reward?: number
  hasPicture?: true
}

/** The first two stand on the home tab, too. */
export const questions: readonly SampleQuestion[] = [
  {
    author: '糖友老李',
    title: '空腹血糖总比睡前高，是怎么回事？',
    content: '睡前测6.8，早上起来空腹却有8.5，夜里什么也没吃。最近一个星期都是这样，需要调药吗？',
    reward: 10,
  },
  {
    author: '糖友小陈',
    title: '血糖试纸开封以后能放多久？',
    content: '一盒50片，我一天测一次，用完要快两个月。',
    hasPicture: true,
  },
  {
    author: '陈建国',
    title: '打完胰岛素多久可以吃饭？',
    content: '用的是门冬胰岛素，每次都不确定要不要等。',
    reward: 20,
  },
  { author: '陈建国', title: '走路和骑车，哪个降糖更好？', content: '膝盖不太好，想找一个能天天坚持的。', reward: 5 },
  { author: '糖友王姐', title: '无糖饮料真的可以放心喝吗？', content: '孙子买的，说是零糖零卡。' },
  { author: '林佳慧', title: '大家餐后血糖是从第一口饭开始算两小时吗？', content: '' },
]

export const subjects: readonly string[] = [
  '糖化血红蛋白多久查一次？',
  '出差一周，胰岛素怎么保存？',
  '吃了二甲双胍总是胃不舒服怎么办',
  '煮粥和蒸饭，哪个升糖快？',
  '低血糖时吃什么最快？',
  '血糖仪和医院抽血差1.2，正常吗？',
  '老人不愿意测血糖，怎么劝？',
  '晚上脚发麻，要去看哪个科？',
]

/**
 * Some fit one question only: the first answers the high fasting value, the fourth the opened test
 * strips, the last the wait before a meal.
 */
export const answers: readonly string[] = [
  '您说的很可能是黎明现象。连续三天在凌晨三点加测一次，把结果发给咨询师看看，先不要自己加药。',
  '我以前也是这样，后来把晚饭提前到六点，好多了。',
  '每个人情况不一样，建议带着记录去问一下医生。',
  '说明书上写开封后三个月，我会在盒子上写开封日期。',
  '同问，等一个答案。',
  '饭前五到十分钟，手边备好饭再打。',
]

export const replies: readonly string[] = [
  '谢谢，今晚就试试',
  '请问三点测完还能睡着吗',
  '手机定个闹钟就好',
  '我也是这样',
  '有用，谢谢',
  '不客气',
  '下次复查再看看',
]
