import type { WikiClass, WikiEntry } from '@/api/wiki'
import { pictureAddress, snapshotAddress } from '../core/pictures'
import { perWorld } from '../world/collections'
import { dayText, daysBefore } from '../world/times'

export const wikiClasses: readonly WikiClass[] = [
  { Id: 1, ClassName: '饮食' },
  { Id: 2, ClassName: '运动' },
  { Id: 3, ClassName: '用药' },
  { Id: 4, ClassName: '监测' },
  { Id: 5, ClassName: '并发症' },
]

interface StoredEntry extends WikiEntry {
  ID: number
  classId: number
  summary: string
  isTop: boolean
}

const titles: Readonly<Record<number, readonly string[]>> = {
  1: [
    '一张表看懂食物的升糖指数',
    '每餐吃多少：用拳头量一量',
    '主食换着吃：杂粮饭的三种做法',
    '外出就餐怎么点菜',
    '能不能喝牛奶、豆浆？',
    '节日里的点心怎么吃',
    '水果放在什么时间吃',
    '少油少盐的家常菜谱',
    '坚果每天吃多少',
    '喝茶对血糖有影响吗',
    '早餐的四个搭配',
    '无糖食品真的无糖吗',
    '蔬菜先吃，血糖更稳',
    '鸡蛋一天能吃几个',
  ],
  2: ['饭后多久运动最好', '在家就能做的哑铃操', '运动前后测血糖', '快走的正确姿势', '哪些情况不宜运动'],
  3: ['胰岛素怎样保存', '注射部位要轮换', '漏服药了怎么办', '二甲双胍饭前吃还是饭后吃'],
  4: ['测血糖的七个时间点', '试纸开封后能用多久', '糖化血红蛋白是什么', '采血不疼的小办法'],
  5: ['每天检查双脚', '低血糖的自救步骤', '眼底检查一年一次'],
}

/** All markup that editors use; the picture leads to a page of the app. */
const text = (title: string): string =>
  `<h3>先说结论</h3><p>${title}，关键在于<strong>规律</strong>和<strong>适量</strong>。下面按步骤说明。</p>
  <p><img src="${snapshotAddress(title, 750, 420)}" alt=""></p>
  <ol><li>先了解自己的血糖：连续测三天，记下时间。</li><li>每次只改变一件事，一周后再看效果。</li><li>有疑问时问一问您的咨询师。</li></ol>
  <table><tr><th>时间</th><th>目标（mmol/L）</th></tr><tr><td>空腹</td><td>4.4～7.0</td></tr><tr><td>餐后两小时</td><td>低于10.0</td></tr></table>
  <p>想试试？点下面的图片录入一次血糖。</p>
  <p><img src="${pictureAddress('血糖仪', 750, 260)}" appPath="/pages/glucose/service-glucose-add/service-glucose-add" alt="录入血糖"></p>`

export const wikiEntriesOf = perWorld((world): StoredEntry[] =>
  Object.entries(titles).flatMap(([classId, ofClass]) =>
    ofClass.map((Title, index) => ({
      ID: Number(classId) * 100 + index + 1,
      classId: Number(classId),
      Title,
      Source: '沃岚健康编辑部',
      Content: text(Title),
      PublishTime: dayText(daysBefore(world.now(), 3 + index * 6)),
      CoverImage: index % 5 === 4 ? '' : snapshotAddress(Title, 690, 290),
      summary: `<p>${Title}？三分钟读完，今天就能用上。</p>`,
      // One stands on the second page.
      isTop: index < 2 || index === 12,
    })),
  ),
)
