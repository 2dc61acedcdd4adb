import { at, box, colour, disc, glyph, path, stroke, svg, text, turned, type GlyphName, type Pictures } from './draw.ts'
import { drop, finger, hand, meter, pen, phone, strip, waves } from './props.ts'

const { theme, deep, tint, white, ink } = colour

interface Step {
  title: string
  lines: readonly string[]
  /** Drawn on a field 690 wide and 500 high. */
  scene: string
}

const water = [
  [345, 70],
  [70, 60],
  [620, 60],
  [345, 400],
  [40, 300],
  [650, 300],
]
  .map(([x = 0, y = 0]) => at(x, y, 1, path('M0-26c10 14 18 24 18 34a18 18 0 0 1-36 0c0-10 8-20 18-34z', '#8FC1EA')))
  .join('')
const mirrored = (width: number, body: string) => `<g transform="translate(${width} 0) scale(-1 1)">${body}</g>`

/** A line from a part of the meter to its name. */
const pointer = (x: number, y: number, nameY: number, name: string) =>
  stroke(`M${x} ${y}L500 ${nameY}`, deep, 4)
  + disc(x, y, 8, deep)
  + text(514, nameY + 20, name, { size: 58, fill: deep, weight: 'bold', anchor: 'start' })

const wash: Step = {
  title: '洗手并擦干',
  lines: ['用温水和肥皂洗净双手，彻底擦干。', '手上残留的糖分会让结果偏高。'],
  scene: water + at(30, 70, 1, mirrored(300, hand())) + at(360, 70, 1, hand()),
}
const prepare: Step = {
  title: '备好用品',
  lines: ['备好血糖仪、试纸和采血笔。', '过期或受潮的试纸不要使用。'],
  scene: at(70, 60, 0.95, meter()) + at(370, 150, 1.5, strip()) + at(460, 150, 1.5, strip()) + at(570, 95, 1.1, pen()),
}
const washAndPrepare: Step = { ...prepare, lines: ['先用温水和肥皂洗手，彻底擦干。', ...prepare.lines] }
const parts: Step = {
  title: '认识血糖仪',
  lines: ['插入试纸，血糖仪自动开机；', '拔出试纸，血糖仪自动关机。'],
  scene:
    at(225, 90, 0.95, meter({ value: '6.2', below: 'mmol/L' }))
    + pointer(345, 90, 50, '试纸插口')
    + pointer(420, 190, 190, '屏幕')
    + pointer(380, 365, 365, '“C”键'),
}
const insert: Step = {
  title: '插入试纸',
  lines: ['吸血的一端朝外，把试纸插到底。', '血糖仪自动开机，等待滴血。'],
  scene: at(255, 192, 0.75, meter()) + at(325, 30, 0.9, strip()) + stroke('M430 50v90M398 112l32 32 32-32', theme, 12),
}
const prick: Step = {
  title: '在指腹侧面采血',
  lines: ['采血笔紧贴指腹侧面，按下按钮。', '每次换一个手指，并使用新的针头。'],
  scene:
    at(235, 150, 1.25, finger())
    + turned(52, 350, 215, at(318, -85, 1, pen()))
    + disc(352, 212, 26, 'none', `stroke="${theme}" stroke-width="7" stroke-dasharray="12 14"`),
}
const touch: Step = {
  title: '让试纸吸满血',
  lines: ['用试纸顶端轻触血滴，血会自动吸入。', '不要涂抹，也不要再补第二滴。'],
  scene:
    at(255, 192, 0.75, meter({ value: '---' }))
    + at(328, 122, 0.64, strip(true))
    + turned(180, 342, 60, at(302, 34, 0.8, finger()))
    + at(342, 108, 1, drop()),
}
/** The last two in one, for a guide with room for four steps. */
const sample: Step = {
  title: '采血，让试纸吸满',
  lines: ['在指腹侧面采血，每次换一个手指。', '用试纸顶端轻触血滴，血会自动吸入；', '不要再补第二滴。'],
  scene: at(-160, 100, 0.8, prick.scene) + at(150, 0, 1, touch.scene),
}
const read: Step = {
  title: '查看结果',
  lines: ['几秒后显示血糖值，并上传到糖小帆。', '拔出试纸，把针头放进锐器盒。'],
  scene:
    at(70, 100, 0.92, meter({ value: '6.2', below: 'mmol/L' }))
    + turned(90, 345, 240, waves(300, 195, 90))
    + at(430, 40, 1, phone('6.2', '已收到')),
}
const connect: Step = {
  title: '先给血糖仪联网',
  lines: ['关机状态下长按“C”键，直到显示“on”。', '在糖小帆里打开配网页面，按提示操作。', '只能连接 2.4G Wi-Fi。'],
  scene:
    at(70, 60, 0.95, meter({ value: 'on' }))
    + at(148, 345, 0.78, finger())
    + turned(90, 365, 240, waves(320, 195, 90))
    + at(
      450,
      40,
      1,
      `${box(0, 0, 220, 420, 34, ink)}${box(12, 12, 196, 396, 24, white)}${waves(55, 110, 110)}`
        + text(110, 270, '配网中', { size: 32, fill: deep, weight: 'bold' })
        + box(40, 300, 140, 14, 7, tint)
        + box(40, 300, 84, 14, 7, theme),
    ),
}

const badge = (number: number, x: number, y: number, radius: number) =>
  disc(x, y, radius, theme)
  + text(x, y + radius * 0.42, String(number), { size: radius * 1.2, fill: white, weight: 'bold' })

/** One step on a slide of its own. */
const slide = (number: number, { title, lines, scene }: Step) =>
  svg(
    750,
    900,
    box(0, 0, 750, 900, 0, white)
      + badge(number, 64, 72, 34)
      + text(118, 90, title, { size: 50, weight: 'bold', anchor: 'start' })
      + field(30, 140, 690, 500, scene)
      + lines
        .map((line, row) => text(34, 712 + row * 58, line, { size: 36, fill: colour.text, anchor: 'start' }))
        .join(''),
  )

/** One of two steps that share a slide. */
const halfSlide = (number: number, { title, lines, scene }: Step) =>
  svg(
    750,
    470,
    box(0, 0, 750, 470, 0, white)
      + badge(number, 58, 50, 28)
      + text(102, 66, title, { size: 44, weight: 'bold', anchor: 'start' })
      + field(30, 100, 690, 250, at(172, 0, 0.5, scene))
      + lines
        .map((line, row) => text(30, 396 + row * 46, line, { size: 32, fill: colour.text, anchor: 'start' }))
        .join(''),
  )

let clips = 0
function field(x: number, y: number, width: number, height: number, scene: string) {
  const clip = `field${clips++}`
  return (
    `<clipPath id="${clip}">${box(x, y, width, height, 28, white)}</clipPath><g clip-path="url(#${clip})">`
    + box(x, y, width, height, 0, tint)
    + at(x, y, 1, scene)
    + '</g>'
  )
}

const guide = (folder: string, files: readonly string[], draw: typeof slide, steps: readonly Step[]): Pictures =>
  Object.fromEntries(steps.map((step, index) => [`my/help/${folder}/${files[index]}`, draw(index + 1, step)]))

interface Answer {
  icon: string
  title: string
  lines: readonly string[]
}
/** A table of questions, an icon or the meter's display at the left of each. */
function answers(rows: readonly Answer[]) {
  const tops = rows.map((_, index) => 24 + rows.slice(0, index).reduce((sum, row) => sum + rowHeight(row), 0))
  const height = 24 + rows.reduce((sum, row) => sum + rowHeight(row), 0)
  return svg(
    750,
    height,
    box(0, 0, 750, height, 0, white)
      + rows
        .map(({ icon, title, lines }, index) =>
          at(
            0,
            tops[index] ?? 0,
            1,
            (index ? stroke('M190 -4H720', '#E7E5DF', 2) : '')
              + at(30, 20, 1, icon)
              + text(190, 62, title, { size: 40, weight: 'bold', anchor: 'start' })
              + lines
                .map((line, row) => text(190, 116 + row * 50, line, { size: 33, fill: colour.text, anchor: 'start' }))
                .join(''),
          ),
        )
        .join(''),
  )
}
const rowHeight = ({ lines }: Answer) => Math.max(176, 104 + lines.length * 50)

const pictured = (name: GlyphName) =>
  box(0, 0, 130, 130, 24, tint) + glyph(name, 23, 23, 84, { ink: deep, weight: 1.6 })
const display = (value: string) =>
  box(0, 0, 130, 130, 24, '#3C443E')
  + box(12, 12, 106, 106, 14, '#DCEAD7')
  + text(65, 84, value, { size: 52, weight: 'bold' })

const troubles = answers([
  {
    icon: pictured('meter'),
    title: '插入试纸后不开机',
    lines: ['确认试纸方向正确并已插到底；', '仍不开机，请更换电池或充电。'],
  },
  { icon: pictured('drop'), title: '吸血后没有结果', lines: ['血量不足。换一条新试纸，', '等血滴足够大时再测。'] },
  { icon: pictured('warning'), title: '显示错误代码', lines: ['拔出试纸，换一条新的再测；', '仍然出现，请联系客服。'] },
  {
    icon: pictured('help'),
    title: '结果和感觉不符',
    lines: ['洗手擦干，换新试纸再测一次。', '身体不舒服时不要等，立即就医。'],
  },
  {
    icon: pictured('wifi'),
    title: '手机收不到结果',
    lines: ['确认血糖仪有电、网络正常；', '也可以在糖小帆里手动录入。'],
  },
])
const specialValues = answers([
  {
    icon: display('HI'),
    title: '高于 33.3 mmol/L',
    lines: ['血糖过高，超出可测范围。', '洗手后马上再测一次；', '仍显示“HI”，请立即就医。'],
  },
  {
    icon: display('LO'),
    title: '低于 1.1 mmol/L',
    lines: [
      '严重低血糖，非常危险。',
      '清醒时立即吃 15～20 克糖，',
      '15 分钟后再测，并尽快就医。',
      '神志不清时不要喂食，',
      '马上拨打 120。',
    ],
  },
  { icon: display('on'), title: '正在等待联网', lines: ['可以在糖小帆里开始配网。'] },
])

export const help: Pictures = {
  ...guide('947', ['1.jpg', '2.jpg', '3.jpg', '4.jpg', '5.jpg', '6.jpg', '7.jpg'], halfSlide, [
    wash,
    prepare,
    parts,
    insert,
    prick,
    touch,
    read,
  ]),
  ...guide('RT-3', ['1.png', '2.png', '3.png', '4.png', '5.png'], slide, [washAndPrepare, insert, prick, touch, read]),
  ...guide('RT2', ['1.png', '2.jpg', '3.jpg', '4.jpg', '5.jpg'], slide, [wash, insert, prick, touch, read]),
  ...guide('RT-3NET', ['1.jpg', '2.png', '3.png', '4.png'], slide, [connect, insert, sample, read]),
  'my/help/question/q1.jpg': troubles,
  'my/help/question/q2.jpg': specialValues,
}
