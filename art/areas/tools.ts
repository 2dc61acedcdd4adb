import { at, box, colour, disc, glyph, path, stroke, svg, text, type Pictures } from '../draw.ts'
import { hand } from '../props.ts'
import { cuff, pressureMeter, pressureSet } from './bloodPressure.ts'

const { deep, leaf, tint, white, ink } = colour

/** One numbered step of a guide: what to do, a line below it, and its picture. */
const step = (y: number, number: number, title: string, below: string, picture: string) =>
  at(
    0,
    y,
    1,
    box(30, 0, 690, 400, 28, white)
      + disc(84, 62, 30, deep)
      + text(84, 74, String(number), { size: 34, weight: 'bold', fill: white })
      + text(134, 76, title, { size: 36, weight: 'bold', anchor: 'start' })
      + text(62, 134, below, { size: 27, fill: colour.text, anchor: 'start' })
      + picture,
  )

const guide = (title: string, steps: string) =>
  svg(750, 1380, box(0, 0, 750, 1380, 0, tint) + text(375, 72, title, { size: 40, weight: 'bold', fill: deep }) + steps)

const foot = () =>
  path(
    'M150 20c60 0 96 60 92 150-3 62-40 92-44 150-4 62-26 92-62 92-40 0-62-36-60-92 3-60-26-92-30-150C42 80 90 20 150 20z',
    '#F4D3BA',
  )
  + disc(150, 100, 44, 'rgb(217 54 54 / 0.55)')
  + disc(130, 350, 36, 'rgb(242 160 26 / 0.6)')
  + disc(190, 190, 26, 'rgb(92 182 78 / 0.6)')

const care = (y: number, icon: Parameters<typeof glyph>[0], title: string, below: string) =>
  box(40, y, 670, 150, 24, white)
  + disc(120, y + 75, 48, tint)
  + glyph(icon, 90, y + 45, 60, { ink: deep, weight: 1.8 })
  + text(200, y + 66, title, { size: 34, weight: 'bold', anchor: 'start' })
  + text(200, y + 112, below, { size: 26, fill: colour.text, anchor: 'start' })

export const remote: Pictures = {
  'app/img/tools/pressure_use_1.png': guide(
    '测量之前',
    step(
      130,
      1,
      '静坐五分钟',
      '测量前半小时不吸烟、不喝咖啡、不运动',
      at(270, 170, 0.9, glyph('clock', 0, 0, 200, { ink: deep, weight: 1.2 })),
    )
      + step(550, 2, '绑好袖带', '袖带下缘在肘窝上方2厘米，松紧能伸进一指', at(290, 165, 0.95, cuff()))
      + step(970, 3, '手臂放平', '手心朝上，袖带与心脏同高', at(285, 165, 0.48, hand())),
  ),
  'app/img/tools/pressure_use_2.png': guide(
    '开始测量',
    step(130, 4, '按下开始键', '测量时不要说话，不要移动手臂', at(260, 160, 0.78, pressureMeter()))
      + step(550, 5, '读取结果', '上面是收缩压，中间是舒张压，下面是心率', at(250, 140, 0.62, pressureSet()))
      + step(
        970,
        6,
        '自动上传',
        '联网的血压计会把结果传到沃岚糖小帆',
        at(280, 165, 0.95, glyph('wifi', 0, 0, 200, { ink: deep, weight: 1.2 })),
      ),
  ),
  'app/img/tools/foot_pressure.png': svg(
    750,
    1500,
    box(0, 0, 750, 1500, 0, tint)
      + path('M0 0H750V560C560 640 200 640 0 560z', leaf)
      + text(375, 96, '糖尿病足病病程管理', { size: 48, weight: 'bold', fill: deep })
      + text(375, 152, '早筛查 · 早干预 · 少截肢', { size: 30, fill: ink })
      + at(170, 180, 0.82, foot())
      + at(360, 180, 0.82, `<g transform="translate(290 0) scale(-1 1)">${foot()}</g>`)
      + care(660, 'scan', '足压检测', '站上测量板，看清足底受力')
      + care(840, 'report', '风险评估', '医生解读报告，判断溃疡风险')
      + care(1020, 'foot', '定制鞋垫', '分散高压区，减少反复摩擦')
      + care(1200, 'calendar', '定期随访', '每三到六个月复查一次')
      + stroke('M300 1420H450', leaf, 6),
  ),
}
