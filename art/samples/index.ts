/*
 * Turns the title or name of a sample record into a finished SVG picture. A title is matched
 * against a table of patterns, and the winning entry supplies a drawing and a ground, which
 * picture and banner set into the size asked for. Where no entry matches, a person or a plain
 * parcel takes its place. Faces, clothes and walls are picked by a number worked out from the
 * text, so nothing is random and the same input gives the same picture each time.
 */
import { at, box, colour, disc, path, svg, text } from '../draw.ts'
import { bust, type Looks } from '../people.ts'
import * as devices from './devices.ts'
import * as food from './food.ts'
import * as goods from './goods.ts'
import { paint } from './palette.ts'

/** Pictures for sample data. The words of a name or title decide what they show. */

const { deep, leaf, tint, white } = colour

const grounds = { device: tint, food: '#FDF3DC', goods: '#E8F1FA' } as const
/**
 * The drawing is kept as a function, so building the table draws nothing; only the entry that wins
 * is called. It is called without arguments, and functions such as glucoseMeter then use their
 * defaults.
 */
interface Thing {
  draw: () => string
  ground: string
}
/**
 * The written return type makes the result a pair; inferred, it would be an array whose items
 * could be either a pattern or a Thing.
 */
const thing = (kind: keyof typeof grounds, words: RegExp, draw: () => string): [RegExp, Thing] => [
  words,
  { draw, ground: grounds[kind] },
]

/**
 * The match that ends furthest to the right wins, and the order decides only a tie, in favour of
 * the earlier row. In "RT试纸" both the RT pattern and the plain one for strips end at 4, so the RT
 * row must stand first. A row whose pattern ends further, such as the family pack, may come later.
 */
const things = [
  thing('device', /(RT|蓝牙).*血糖仪/, devices.pocketMeter),
  thing('device', /新机.*血糖仪/, devices.newMeter),
  thing('device', /RT.*(试纸|试条)/, devices.pocketStrips),
  thing('device', /血糖|测一测|低糖|高糖/, devices.glucoseMeter),
  thing('device', /动态血糖|传感器|持续监测/, devices.sensor),
  thing('device', /试纸|试条/, devices.strips),
  thing('device', /(试纸|试条) 家庭装/, devices.manyStrips),
  thing('device', /采血针/, devices.lancets),
  thing('device', /采血笔/, devices.lancingPen),
  thing('device', /泵/, devices.insulinPump),
  thing('device', /胰岛素|针头|注射/, devices.insulinPen),
  thing('device', /血压/, devices.pressureMeter),
  thing('device', /体脂|体重|秤|减重/, devices.bodyScale),
  thing('device', /体温/, devices.thermometer),
  thing('device', /手环|手表|心率/, devices.wristband),
  thing('device', /化验|体检|糖化|检测|检查/, devices.testTubes),
  thing('device', /报告|计划|方案|记录|问卷/, devices.clipboard),
  thing('device', /小帆|手机/, devices.appPhone),

  thing('food', /燕麦/, food.oats),
  thing('food', /荞麦|面条|挂面/, food.noodles),
  thing('food', /饼干|点心|零食|代餐|面包|糕/, food.biscuits),
  thing('food', /坚果|核桃|杏仁|花生/, food.nuts),
  thing('food', /奶粉|蛋白粉/, food.milkPowder),
  thing('food', /牛奶|酸奶/, food.milk),
  thing('food', /豆浆|豆奶/, food.soyMilk),
  thing('food', /餐|饭|菜谱|食谱|饮食|饮控/, food.plate),
  thing('food', /水果|苹果|橙|莓|柚/, food.fruit),
  thing('food', /蔬|青菜|西兰花|番茄/, food.vegetables),
  thing('food', /米|粗粮|杂粮|主食|全麦/, food.grains),
  thing('food', /茶|喝水/, food.tea),
  thing('food', /鸡蛋/, food.egg),
  thing('food', /油/, food.oil),
  thing('food', /鱼|虾/, food.fish),

  thing('goods', /霜|乳液|护足|糖尿病足|足部|脚/, goods.footCream),
  thing('goods', /袜/, goods.socks),
  thing('goods', /鞋|走|步|跑|运动/, goods.shoes),
  thing('goods', /哑铃|瑜伽|健身|锻炼/, goods.dumbbells),
  thing('goods', /维生素|钙片|胶囊|营养素/, goods.vitamins),
  thing('goods', /药盒/, goods.pillBox),
  thing('goods', /药|双胍/, goods.medicine),
  thing('goods', /棉片|酒精|消毒/, goods.swabs),
  thing('goods', /书|手册|指南|知识|课|百科/, goods.book),
  thing('goods', /礼|奖品|抽奖/, goods.gift),
  thing('goods', /券|优惠|抢购|特价|折|满\d|减\d|立减/, goods.coupon),
  thing('goods', /杯/, goods.flask),
  thing('goods', /禾点|积分|红包|返现|省钱/, goods.coinPile),
] as const

/**
 * Asked by picture only after no thing was found, so a title with both a doctor and a product
 * shows the product.
 */
const people = /医生|医师|护士|专家|咨询师|老师|讲座|直播|糖友|患者/

/** A Chinese name ends with the thing itself: "燕麦饼干" are biscuits. What follows a plus or a "赠" is a free extra. */
export function findThing(title: string): Thing | undefined {
  // Keeps what comes before the first extra or bracket: "血糖仪+试纸" becomes "血糖仪". A title that
  // starts with such a sign has nothing before it, and then the whole title is used.
  const name = title.split(/赠|\+|（|\(/)[0] || title
  let found: Thing | undefined
  let furthest = 0
  for (const [words, candidate] of things) {
    // matchAll throws without the g flag, so the pattern is copied with it. The last match counts,
    // as a word may occur twice and the later one is nearer the end of the name.
    const match = [...name.matchAll(new RegExp(words, 'g'))].at(-1)
    // In "燕麦饼干" the oats end at 2 and the biscuits at 4, so the biscuits win. A pattern without a
    // match gives 0, which can never beat the starting value.
    const end = match ? match.index + match[0].length : 0
    if (end > furthest) {
      furthest = end
      found = candidate
    }
  }
  return found
}

/** Always the same number for the same text, spread evenly over all texts. */
export const numberOf = (words: string) =>
  [...words].reduce((sum, sign) => (sum * 31 + (sign.codePointAt(0) ?? 0)) % 9973, 7)
/**
 * The remainder wraps any whole number from 0 up into the list: 10 in a list of three gives index
 * 1. The list must not be empty, because the cast would hide the undefined.
 */
export const pick = <Item>(items: readonly Item[], number: number): Item => items[number % items.length] as Item

const grey = '#B9B5AC'
/**
 * The position within each sex is the age group that looksOf computes, so the order young, middle,
 * old must stay. The lists may differ in length, as pick wraps around.
 */
const faces: Record<'man' | 'woman', readonly [young: Looks[], middle: Looks[], old: Looks[]]> = {
  man: [
    [{ hair: 'swept' }, { hair: 'parted', glasses: true }, { hair: 'short', hairColour: '#2F2A28' }],
    [{ hair: 'crew' }, { hair: 'parted' }, { hair: 'short', glasses: true }],
    [
      { hair: 'receding', hairColour: grey },
      { hair: 'crew', hairColour: grey, glasses: true },
      { hair: 'short', hairColour: grey, beard: '#DDDAD2' },
    ],
  ],
  woman: [
    [{ hair: 'long' }, { hair: 'tail', hairColour: '#2F2A28' }, { hair: 'bob', glasses: true }],
    [{ hair: 'bob' }, { hair: 'curls' }, { hair: 'bun', glasses: true }],
    [
      { hair: 'curls', hairColour: grey },
      { hair: 'bun', hairColour: grey, glasses: true },
      { hair: 'bob', hairColour: grey },
    ],
  ],
}
const tops = [deep, paint.navy, '#E9767C', '#D99A2B', '#6B7FA8', '#4E9A8F'] as const
const walls = ['#D3ECCE', '#D5E6F6', '#FCE6BF', '#FBDAD8', '#E4E2DB'] as const

export interface Person {
  sex: 'man' | 'woman'
  age: number
  isDoctor?: boolean
}
/**
 * One number decides several things, and shifting it keeps them from moving in step. For the name
 * "A" it is 7 * 31 + 65 = 282: 282 % 3 = 0 takes the first face of the group, and 282 >> 2 = 70
 * with 70 % 6 = 4 takes the fifth top. The groups change at 40 and at 60, so 39 is young and 60 is
 * old.
 */
export function looksOf(name: string, { sex, age, isDoctor }: Person): Looks {
  const number = numberOf(name)
  const looks = pick(faces[sex][age < 40 ? 0 : age < 60 ? 1 : 2], number)
  // The look is spread last, so a top or coat written into an entry of faces would override the
  // values before it.
  return { top: pick(isDoctor ? [paint.sky, deep, paint.rose] : tops, number >> 2), coat: isDoctor, ...looks }
}

export const portrait = (name: string, person: Person): string =>
  svg(
    240,
    240,
    box(0, 0, 240, 240, 0, pick(walls, numberOf(name) >> 3)) + at(7, 14, 0.942, bust(looksOf(name, person))),
  )

/** The picture of a care team: three of its members. */
export const team = (name: string): string => {
  // The place is added to the name so that each member gets a number of their own; with the bare
  // name, members of the same sex would look alike.
  const member = (place: number, sex: Person['sex']) =>
    bust(looksOf(`${name}${place}`, { sex, age: 45, isDoctor: true }))
  // The third member is larger and painted last, so they stand in front of the other two. Whether
  // it is a man or a woman depends on the number of the name being odd or even.
  return svg(
    240,
    240,
    box(0, 0, 240, 240, 0, pick(walls, numberOf(name) >> 3))
      + at(-12, 62, 0.6, member(1, 'man'))
      + at(108, 62, 0.6, member(2, 'woman'))
      + at(36, 74, 0.7, member(3, numberOf(name) % 2 ? 'man' : 'woman')),
  )
}

/** A counselor from the chest up, on a field of 400. */
const someone = (title: string): string => {
  const number = numberOf(title)
  return at(20, 40, 1.5, bust(looksOf(title, { sex: number % 2 ? 'man' : 'woman', age: 45, isDoctor: true })))
}

/**
 * Centred at 338, just under the line on which things stand, so it shows around their feet; it has
 * to be painted before the thing.
 */
const shadow = `<ellipse cx="200" cy="338" rx="150" ry="14" fill="#1F3B1A" opacity="0.08"/>`
export const standing = (draw: () => string) => shadow + draw()

/** A product, an article's cover, the photo of a meter or of a meal. */
export function picture(title: string, width: number, height: number): string {
  // The field of 400 is fitted to the shorter side and centred across: 800 by 600 gives a size of
  // 1.5 and an x of 100.
  const size = Math.min(width, height) / 400
  const x = (width - 400 * size) / 2
  // A title that is only a number with at most one decimal, such as "6.2" or "12", is shown on the
  // display of a meter; "6.25" is looked up like any other title.
  const reading = /^\d+(\.\d)?$/.test(title)
  const found = reading ? { draw: () => devices.glucoseMeter(title), ground: '#EFEDE7' } : findThing(title)
  // Tall pictures count as square too; 400 by 300 does not, since 300 * 1.25 is 375. Wide pictures
  // get a pale disc behind the drawing.
  const isSquare = width < height * 1.25
  const behind = isSquare ? '' : disc(width * 0.5, height * 0.48, height * 0.42, white, 'opacity="0.55"')
  // Without a thing, a person appears if the title speaks of one or the picture is wide. Other
  // squarish pictures go on to the parcel.
  if (!found && (people.test(title) || !isSquare)) {
    // The person is set on the bottom edge, not centred like a thing, so that the chest is cut off
    // by the frame instead of ending in mid-air.
    const y = height - 400 * size
    return svg(width, height, box(0, 0, width, height, 0, '#D5E6F6') + behind + at(x, y, size, someone(title)))
  }
  const { draw, ground } = found ?? { draw: goods.parcel, ground: grounds.food }
  return svg(
    width,
    height,
    box(0, 0, width, height, 0, ground) + behind + at(x, (height - 400 * size) / 2, size, standing(draw)),
  )
}

/**
 * The first row that matches wins, so a title with both a sale and a lesson gets the colours of
 * the sale. The last row takes any character, and banner falls back to it for an empty title.
 */
const topics = [
  { words: /购|折|券|特价|优惠|商城|满/, ground: '#FDECE8', blob: '#F9CFC8', ink: '#A32317' },
  { words: /课|知识|讲座|直播|学|书|专家|医生/, ground: '#E8F1FA', blob: '#C5DCF1', ink: '#1F5585' },
  { words: /./, ground: tint, blob: leaf, ink: deep },
] as const
/**
 * One pass replaces all three signs, so the ampersands it writes are not replaced again: "<"
 * becomes "&#60;". Quotes stay as they are, so the result is meant for text between tags, not for
 * attributes.
 */
export const escaped = (words: string) => words.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** The words before the first pause are the headline, the others stand below it. */
function linesOf(title: string): [headline: string, below: string] {
  // Signs at the start or end of a title leave empty pieces, which the filter drops. "控糖周，满100减20"
  // gives the headline "控糖周" and "满100减20" below it.
  const [headline = '', ...others] = title.split(/[\s，。！：|]+/).filter(Boolean)
  return [headline, others.join('，')]
}

/** A banner for the shop, an activity or a lesson; a tall one is a poster. */
export function banner(title: string, width: number, height: number): string {
  const { ground, blob, ink } = topics.find(({ words }) => words.test(title)) ?? topics[2]
  const [headline, below] = linesOf(title)
  // The headline is asked first, so a thing named there wins over one in the smaller line. The
  // colours, in contrast, come from the whole title.
  const found = findThing(headline) ?? findThing(below)
  const drawn = found ? standing(found.draw) : someone(title)
  const isPoster = height > width
  const size = isPoster ? (width * 0.8) / 400 : height / 400
  // Width left for the words. On a banner of 1000 by 400 the size is 1 and 1000 - 430 = 570 remain
  // beside the drawing.
  const room = isPoster ? width * 0.84 : width - 430 * size
  // A Chinese character is about as wide as its size, so the room divided by the count is the
  // largest size that fits. Ten characters in 570 get 57 instead of the usual 96; headlines under
  // four characters count as four.
  const letters = Math.min(isPoster ? width * 0.14 : height * 0.24, room / Math.max(4, headline.length))
  const small = Math.min(letters * 0.62, room / Math.max(6, below.length))
  // The signs are escaped only here, after the sizes were worked out, because "&#60;" would
  // otherwise count as five characters.
  const words = (x: number, y: number, anchor: 'start' | 'middle') =>
    text(x, y, escaped(headline), { size: letters, fill: ink, weight: 'bold', anchor })
    + text(x, y + small * 1.7, escaped(below), { size: small, fill: colour.text, anchor })
  // The second half of the curve mirrors the first, one crest and one trough, and the shape is
  // filled down to the bottom edge.
  const wave = (y: number) =>
    path(`M0 ${y}Q${width / 4} ${y - width / 12} ${width / 2} ${y}T${width} ${y}V${height}H0z`, blob)
  // On a poster the disc and the drawing share the middle at 0.54 of the height, and the wave goes
  // under the words and the drawing. On a banner the headline sits lower, at 0.58 instead of 0.48,
  // when no second line follows.
  return svg(
    width,
    height,
    box(0, 0, width, height, 0, ground)
      + (isPoster
        ? disc(width / 2, height * 0.54, width * 0.46, white)
          + wave(height * 0.8)
          + words(width / 2, height * 0.2, 'middle')
          + at(width * 0.1, height * 0.54 - 200 * size, size, drawn)
          + text(width / 2, height * 0.92, '沃岚糖小帆', { size: width * 0.05, fill: ink, weight: 'bold' })
        : disc(width - 200 * size, height * 0.5, height * 0.62, blob, 'opacity="0.6"')
          + at(width - 410 * size, 0, size, drawn)
          + words(height * 0.14, height * (below ? 0.48 : 0.58), 'start')),
  )
}
