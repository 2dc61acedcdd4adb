/*
 * Holds a small set of wiki classes and articles and turns each title and summary into a stored
 * entry when wikiEntriesOf runs for a world. The numeric keys of the article table are the class
 * Ids, and an article's position within its class decides its ID, date, cover and place at the
 * top. Dates count back from the world's clock, so the articles keep the same age whenever the
 * world starts.
 */
import type { WikiClass, WikiEntry } from '@/api/wiki'
import { pictureAddress, snapshotAddress } from '../core/pictures'
import { perWorld } from '../world/collections'
import { dayText, daysBefore } from '../world/times'

/**
 * Each Id has to match a key of entries below, since classId is taken from that key.
 */
export const wikiClasses: readonly WikiClass[] = [
  { Id: 1, ClassName: '饮食' },
  { Id: 2, ClassName: '运动' },
  { Id: 3, ClassName: '用药' },
  { Id: 4, ClassName: '监测' },
  { Id: 5, ClassName: '并发症' },
]

/**
 * The fields beyond WikiEntry place an article in its class and in a list; the summary is stored
 * with paragraph markup around it.
 */
interface StoredEntry extends WikiEntry {
  ID: number
  classId: number
  summary: string
  isTop: boolean
}

/**
 * Order matters: a title inserted in the middle shifts the ID and date of those after it. More
 * than 100 titles in one class would run into the IDs of the next, as the 101st of class 1 would
 * get 201.
 */
const entries: Readonly<Record<number, readonly (readonly [title: string, summary: string])[]>> = {
  1: [
    ['一张表看懂食物的升糖指数', '同样是主食，有的升糖快，有的升糖慢。'],
    ['每餐吃多少：用拳头量一量', '不用秤，伸出手就能估出一餐的份量。'],
    ['主食换着吃：杂粮饭的三种做法', '糙米、燕麦和杂豆，口感好，也更顶饱。'],
    ['外出就餐怎么点菜', '先点蔬菜和鱼，主食选一份就够了。'],
    ['能不能喝牛奶、豆浆？', '可以喝，选不加糖的，放在两餐之间更好。'],
    ['节日里的点心怎么吃', '切成小块尝一尝，并从主食里减掉一些。'],
    ['水果放在什么时间吃', '血糖平稳的时候，两餐之间吃一个拳头大。'],
    ['少油少盐的家常菜谱', '清蒸、白灼、凉拌，一周不重样。'],
    ['坚果每天吃多少', '一小把就够，再好的坚果也是油脂。'],
    ['喝茶对血糖有影响吗', '淡茶可以放心喝，奶茶要当心里面的糖。'],
    ['早餐的四个搭配', '有菜、有蛋、有奶、有杂粮，十分钟就能做好。'],
    ['无糖食品真的无糖吗', '学会看配料表，别被“无糖”两个字骗了。'],
    ['蔬菜先吃，血糖更稳', '只换一换吃饭的顺序，餐后血糖就不一样。'],
    ['鸡蛋一天能吃几个', '大多数人一天一个，血脂高的请问医生。'],
  ],
  2: [
    ['饭后多久运动最好', '从第一口饭算起，一小时左右动起来。'],
    ['在家就能做的哑铃操', '每周三次，每次二十分钟，没有哑铃可以用水瓶。'],
    ['运动前后测血糖', '看清自己的变化，也避免运动中低血糖。'],
    ['快走的正确姿势', '抬头、收腹、摆臂，能说话但不能唱歌的速度。'],
    ['哪些情况不宜运动', '血糖太高、太低或身体不适时，先休息。'],
  ],
  3: [
    ['胰岛素怎样保存', '没开封的放冷藏室，正在用的放在阴凉处。'],
    ['注射部位要轮换', '总打一个地方会起硬块，药效也不稳。'],
    ['漏服药了怎么办', '别一次吃两份，先看说明书，再问医生。'],
    ['二甲双胍饭前吃还是饭后吃', '胃不舒服的人，随餐或饭后吃会好一些。'],
  ],
  4: [
    ['测血糖的七个时间点', '三餐前后和睡前，各说明一个问题。'],
    ['试纸开封后能用多久', '看瓶身上的说明，并记下开封的日期。'],
    ['糖化血红蛋白是什么', '一次抽血，看到近两三个月的平均水平。'],
    ['采血不疼的小办法', '温水洗手，扎手指两侧，每次换一根针。'],
  ],
  5: [
    ['每天检查双脚', '一分钟看完脚背、脚底和脚趾缝。'],
    ['低血糖的自救步骤', '先吃糖，十五分钟后再测一次。'],
    ['眼底检查一年一次', '早期没有感觉，等看不清就晚了。'],
  ],
}

/** All markup that editors use; the picture leads to a page of the app. */
const text = (title: string, summary: string): string =>
  `<h3>先说结论</h3><p>${summary}关键在于<strong>规律</strong>和<strong>适量</strong>，下面按步骤说明。</p>
  <p><img src="${snapshotAddress(title, 750, 420)}" alt=""></p>
  <ol><li>先了解自己的血糖：连续测三天，记下时间。</li><li>每次只改变一件事，一周后再看效果。</li><li>有疑问时问一问您的咨询师。</li></ol>
  <table><tr><th>时间</th><th>目标（mmol/L）</th></tr><tr><td>空腹</td><td>4.4～7.0</td></tr><tr><td>餐后两小时</td><td>低于10.0</td></tr></table>
  <p>想试试？点下面的图片录入一次血糖。</p>
  <p><img src="${pictureAddress('血糖仪', 750, 260)}" appPath="/pages/glucose/service-glucose-add/service-glucose-add" alt="录入血糖"></p>`

/**
 * Object.entries gives the class keys as text, hence the Number calls. Index 12 of class 1 becomes
 * ID 113, dated 3 + 72 = 75 days back, and is on top. Indexes 4 and 9 get no cover, which gives
 * the lists articles without a picture.
 */
export const wikiEntriesOf = perWorld((world): StoredEntry[] =>
  Object.entries(entries).flatMap(([classId, ofClass]) =>
    ofClass.map(([Title, summary], index) => ({
      ID: Number(classId) * 100 + index + 1,
      classId: Number(classId),
      Title,
      Source: '沃岚健康编辑部',
      Content: text(Title, summary),
      PublishTime: dayText(daysBefore(world.now(), 3 + index * 6)),
      CoverImage: index % 5 === 4 ? '' : snapshotAddress(Title, 690, 290),
      summary: `<p>${summary}</p>`,
      // One of the articles that stay on top is on the second page.
      isTop: index < 2 || index === 12,
    })),
  ),
)
