import { at, box, colour, disc, glyph, hues, svg, text, type GlyphName, type Hue, type Pictures } from '../draw.ts'
import { meter, phone } from '../props.ts'

const { deep, tint, white, ink, leaf, line } = colour

/** A sign on a round ground of its own colour. */
const sign = (icon: GlyphName, hue: Hue) =>
  svg(144, 144, disc(72, 72, 72, hues[hue].tint) + glyph(icon, 30, 30, 84, { ink: hues[hue].line, weight: 1.6 }))

const complicationSigns: Record<string, [GlyphName, Hue]> = {
  '20220225174020_0743': ['foot', 'amber'],
  '20220225174048_2578': ['eye', 'blue'],
  '20220225174109_0156': ['drop', 'green'],
  '20220225174128_8759': ['heart', 'red'],
  '20220225174146_4336': ['pulse', 'red'],
  '20220225174203_9219': ['wifi', 'amber'],
}

type Food = readonly [name: string, kcal: number]

/** kcal in 100 grams, in two columns. */
const staples: readonly Food[] = [
  ['米饭', 116],
  ['馒头', 223],
  ['面条（煮）', 110],
  ['小米粥', 46],
  ['燕麦片', 377],
  ['玉米（鲜）', 112],
  ['红薯', 102],
  ['土豆', 81],
  ['全麦面包', 246],
  ['饺子', 253],
  ['豆腐', 84],
  ['牛奶', 65],
  ['鸡蛋', 139],
  ['猪肉（瘦）', 143],
  ['牛肉（瘦）', 106],
  ['鸡胸肉', 118],
  ['草鱼', 113],
  ['虾', 93],
]
const greens: readonly Food[] = [
  ['大白菜', 20],
  ['菠菜', 28],
  ['黄瓜', 16],
  ['番茄', 15],
  ['西兰花', 27],
  ['芹菜', 13],
  ['胡萝卜', 32],
  ['冬瓜', 10],
  ['苹果', 53],
  ['梨', 51],
  ['柚子', 42],
  ['猕猴桃', 61],
  ['香蕉', 93],
  ['葡萄', 45],
  ['花生', 574],
  ['核桃', 646],
  ['植物油', 899],
  ['白糖', 400],
]

function energyTable(title: string, foods: readonly Food[]): string {
  const cell = ([name, kcal]: Food, index: number) => {
    const [x, y] = [30 + (index % 2) * 325, 130 + Math.floor(index / 2) * 82]
    return (
      box(x, y, 305, 70, 12, Math.floor(index / 2) % 2 ? white : tint)
      + text(x + 20, y + 46, name, { size: 30, anchor: 'start' })
      + text(x + 285, y + 46, `${kcal}`, { size: 32, weight: 'bold', fill: deep, anchor: 'end' })
    )
  }
  return svg(
    690,
    900,
    box(2, 2, 686, 896, 24, white, `stroke="${line}" stroke-width="2"`)
      + text(345, 64, title, { size: 38, weight: 'bold' })
      + text(345, 106, '千卡（大卡）/ 每100克可食部分', { size: 24, fill: colour.text })
      + foods.map(cell).join(''),
  )
}

/** What the self-management report shows. */
export const remote: Pictures = {
  'app/img/homescheme/diet.png': sign('food', 'green'),
  'app/img/homescheme/pills_daily.png': sign('pill', 'blue'),
  'app/img/homescheme/pills_often.png': sign('calendar', 'blue'),
  'app/img/homescheme/insulin.png': sign('syringe', 'amber'),
  'app/img/homescheme/pump.png': sign('pump', 'red'),
  'app/img/homescheme/food_energy_1.png': energyTable('主食与肉蛋奶', staples),
  'app/img/homescheme/food_energy_2.png': energyTable('蔬菜水果与其他', greens),
  'app/img/homescheme/app.png': svg(
    690,
    300,
    box(0, 0, 690, 300, 24, tint)
      + disc(560, 150, 190, leaf)
      + text(36, 130, '测糖、记录、有人管', { size: 40, weight: 'bold', fill: ink, anchor: 'start' })
      + text(36, 186, '沃岚智能血糖仪 + 沃岚糖小帆', { size: 26, fill: deep, anchor: 'start' })
      + at(430, 40, 0.62, meter({ value: '6.2', below: 'mmol/L' }))
      + at(560, 30, 0.6, phone('6.2', '达标')),
  ),
  ...Object.fromEntries(
    Object.entries(complicationSigns).map(([file, [icon, hue]]) => [`image/2022-02-25/${file}.png`, sign(icon, hue)]),
  ),
}
