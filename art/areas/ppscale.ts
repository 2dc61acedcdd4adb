import { at, box, colour, disc, glyph, path, stroke, svg, text, type Pictures } from '../draw.ts'
import { phone } from '../props.ts'

const { theme, deep, tint, white, line, grey, skin, skinLine, leaf, ink } = colour
const casing = `stroke="${line}" stroke-width="5"`

/** The scale from above, 340 in the square: a number window and a metal field at each corner. */
const scale = (value = '') =>
  box(0, 0, 340, 340, 54, white, casing)
  + box(104, 34, 132, 66, 14, '#3C443E')
  + text(170, 84, value, { size: 46, weight: 'bold', fill: '#DCEAD7' })
  + [
    [30, 128],
    [196, 128],
    [30, 222],
    [196, 222],
  ]
    .map(([x = 0, y = 0]) => box(x, y, 114, 78, 26, '#E4E2DB'))
    .join('')

/** A bare foot from above, 96 wide and 210 high. */
const foot = () =>
  path(
    'M18 60C18 20 84 18 86 66C88 110 74 120 76 156C78 196 66 210 50 210C30 210 24 192 26 160C28 120 18 100 18 60z',
    skin,
  )
  + disc(30, 22, 17, skin)
  + disc(54, 14, 12, skin)
  + disc(72, 20, 10, skin)
  + disc(86, 32, 9, skin)
  + stroke('M36 178c8 10 22 10 30 0', skinLine, 4)

const standing = (value: string) =>
  scale(value) + at(42, 112, 0.98, foot()) + at(298, 112, 1, `<g transform="scale(-0.98 0.98)">${foot()}</g>`)

const step = (number: number, title: string, below: string, drawing: string) =>
  svg(
    750,
    640,
    box(0, 0, 750, 640, 0, number % 2 ? tint : white)
      + disc(84, 84, 40, theme)
      + text(84, 101, String(number), { size: 48, weight: 'bold', fill: white })
      + text(150, 82, title, { size: 42, weight: 'bold', anchor: 'start' })
      + text(150, 134, below, { size: 30, fill: colour.text, anchor: 'start' })
      + drawing,
  )

const battery = () =>
  box(0, 14, 150, 56, 12, theme) + box(150, 28, 12, 28, 4, grey) + text(34, 55, '+', { size: 40, fill: white })

export const remote: Pictures = {
  'app/img/ppscale/scale.png': svg(400, 400, at(30, 30, 1, scale('0.0'))),
  'app/img/ppscale/bound.png': svg(160, 160, disc(80, 80, 76, theme) + stroke('M46 82l24 24 46-50', white, 14)),
  'app/img/ppscale/use_1.png': step(
    1,
    '装好电池',
    '打开秤背面的电池盖，按正负极放入电池',
    at(
      205,
      220,
      1,
      box(0, 0, 340, 340, 54, '#E4E2DB', casing)
        + box(60, 90, 220, 160, 20, white, casing)
        + at(88, 102, 1, battery())
        + at(88, 158, 1, battery()),
    ),
  ),
  'app/img/ppscale/use_2.png': step(
    2,
    '放在平整坚硬的地面',
    '不要把秤放在地毯上',
    path('M90 590L190 400H560L660 590z', leaf)
      + stroke('M300 400L270 590M450 400L480 590M140 496H610', white, 5)
      + at(240, 190, 0.8, scale()),
  ),
  'app/img/ppscale/use_3.png': step(
    3,
    '打开手机蓝牙',
    '在糖小帆的体重列表里绑定体脂秤',
    at(130, 190, 0.95, phone('体重', '绑定体脂秤', ''))
      + glyph('bluetooth', 372, 330, 84, { ink: deep, weight: 2 })
      + at(480, 290, 0.55, scale('0.0')),
  ),
  'app/img/ppscale/use_4.png': step(4, '光脚站上秤', '保持脚底干燥，双脚踩住金属片', at(205, 210, 1, standing('42.6'))),
  'app/img/ppscale/use_5.png': step(
    5,
    '拿着手机站稳',
    '数字停止跳动前不要离开',
    at(90, 230, 0.9, standing('61.5')) + at(480, 200, 0.85, phone('61.5', '测量完成', '公斤')),
  ),
  'app/img/ppscale/use_6.png': step(
    6,
    '查看体重和体脂',
    '每次测量都会记录在体重列表里',
    box(125, 210, 500, 360, 28, white, casing)
      + [0, 1, 2]
        .map((row) => {
          const y = 290 + row * 100
          return (
            glyph('weight', 160, y - 42, 60, { ink: deep })
            + text(250, y, ['61.5', '61.9', '62.4'][row] ?? '', { size: 46, weight: 'bold', anchor: 'start' })
            + text(352, y, '公斤', { size: 26, fill: colour.text, anchor: 'start' })
            + text(590, y, ['22.1%', '22.4%', '22.6%'][row] ?? '', { size: 36, anchor: 'end', fill: ink })
          )
        })
        .join('')
      + stroke('M160 322H590M160 422H590', line, 3),
  ),
}
