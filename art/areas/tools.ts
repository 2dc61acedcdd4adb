/*
 * Draws a guide to measuring blood pressure on two leaflets, and an advert for foot care. The
 * guide's scenes are made from a seated figure, arms, cuffs and the pressure meter, and are built
 * while the module loads, so the helpers have to stand above them. The list of steps joins a scene
 * to its title and words, and a leaflet prints three steps from a given index. Within a scene the
 * order counts: the arm goes over the body, then the sleeve and cuff over the arm.
 */
import { at, box, colour, disc, glyph, path, type Pictures, stroke, svg, text, turned } from '../draw.ts'
import { flesh, pinch, pointer, press, sleeve } from '../hands.ts'
import { phone, waves } from '../props.ts'
import { cuffColour, pressureMeter } from './bloodPressure.ts'

const { theme, deep, tint, white, red, ink, skin, skinLine } = colour
const [wood, shirt, cloth, hair] = ['#D9C3A5', '#7DAEDB', '#5C6B7A', '#A9ADA8']

/** Somebody on a chair, from the side, looking to the right, with the shoulder at 238, 178. */
const seated = () =>
  stroke('M150 150v150M150 296h150M160 300v84M286 300v84', wood, 16)
  + stroke('M226 280h100l10 92', cloth, 56)
  + stroke('M330 380h40', '#3C443E', 26)
  + flesh(['M238 96v50', 34])
  + stroke('M228 180v92', shirt, 88)
  + disc(244, 78, 42, skin, `stroke="${skinLine}" stroke-width="4"`)
  + path('M200 84C190 30 240 14 274 36q14 10 10 22-34-6-52 8-4 18-14 30z', hair)
  + disc(266, 76, 4, ink)
  + stroke('M262 98q8 4 14 0', '#B5654A', 4)

/** The short sleeve of the arm in front. */
const shortSleeve = (arm: string) => stroke(arm, '#5E92C2', 56) + stroke(arm, shirt, 50)

/**
 * The wedge shows the five minutes of rest that the step asks for. It runs from twelve o'clock to
 * the point 33 right and 57 above the centre, which is 30 degrees, or 5 of 60 minutes.
 */
const clock = () =>
  disc(90, 90, 92, white, `stroke="${deep}" stroke-width="12"`)
  + path('M90 90V24A66 66 0 0 1 123 33z', theme)
  + stroke('M90 90V30M90 90L130 110', deep, 10)

/**
 * The arm and its sleeve both start close to the shoulder point of seated(). Moving the figure
 * means moving these paths as well.
 */
const rest = seated() + flesh(['M240 190l14 60 58 8', 38]) + shortSleeve('M238 178l8 32') + at(450, 90, 1, clock())

/** The cuff is drawn tight; it ends two fingers' breadth above the crease of the elbow. */
const wrap =
  flesh(['M-60 190H360l360 50', 120])
  + stroke('M362 150q-20 36 0 70', skinLine, 5)
  + sleeve('M90 190H290', 146, cuffColour)
  + sleeve('M90 190H130', 146, '#7FA0BC')
  + stroke('M200 266q0 70 80 90t120 60', '#6E7570', 12)
  + at(150, 112, 0.8, turned(-50, 0, 0, pinch()))
  + stroke('M296 300h54M296 286v28M350 286v28', deep, 7)

/**
 * The table comes first, so that the forearm rests on top of it. The dotted line at y 212 carries
 * the height of the heart, whose icon is centred there, across to the cuff, centred at about 210.
 * The cuff's path follows the slope of the upper arm, 1 down for 2 across, so a new arm path needs
 * a new cuff path.
 */
const level =
  stroke('M370 250H660M400 256v128M630 256v128', wood, 16)
  + seated()
  + flesh(['M240 180l100 50h130', 42])
  + shortSleeve('M238 178l16 8')
  + sleeve('M276 198l50 25', 60, cuffColour)
  + glyph('heart', 196, 186, 52, { ink: red, fill: red })
  + `<g stroke-dasharray="4 18">${stroke('M262 212H480', deep, 6)}</g>`
  + at(500, 150, 0.34, pressureMeter())

/**
 * The numbers 1 to 3 are explained by the words of this step in pressureUse, so both have to keep
 * the same order.
 */
const read =
  at(90, 60, 1.05, pressureMeter())
  + pointer(272, 150, 470, 70, 1)
  + pointer(272, 216, 470, 200, 2)
  + pointer(272, 278, 470, 330, 3)

/**
 * The waves are turned about 385, 200, the middle of their own square of 100, so they change
 * direction without leaving their place.
 */
const send =
  at(50, 80, 0.9, pressureMeter())
  + turned(90, 385, 200, waves(335, 150, 100))
  + at(460, 30, 0.82, phone('118/76', '', 'mmHg'))

/**
 * The leaflets start at 0 and 3 and take three steps, which covers these six; a seventh would need
 * another leaflet. The printed number is the position plus one, so the fourth step shows 4 on the
 * second sheet. Pictures are drawn for a field of 690 by 400, which the leaflet enlarges to 800 by
 * 464.
 */
const pressureUse = [
  { title: '静坐五分钟', words: '测量前半小时不吸烟、不喝咖啡、不运动', picture: rest },
  { title: '绑好袖带', words: '下缘在肘窝上方2厘米，松紧能伸进一指', picture: wrap },
  { title: '手臂放平', words: '手心朝上，袖带与心脏同高', picture: level },
  {
    title: '按下开始键',
    words: '测量时不要说话，不要移动手臂',
    picture: at(130, 60, 1.05, pressureMeter()) + at(396, 168, 0.9, press()),
  },
  { title: '读取结果', words: '1 收缩压　2 舒张压　3 心率', picture: read },
  { title: '自动上传', words: '联网的血压计会把结果传到沃岚糖小帆', picture: send },
]

/** Three steps as a maker prints them on a leaflet. */
const leaflet = (first: number) =>
  svg(
    900,
    2134,
    box(0, 0, 900, 2134, 0, white)
      + pressureUse
        .slice(first, first + 3)
        .map(({ title, words, picture }, index) =>
          at(
            0,
            index * 700,
            1,
            disc(90, 84, 40, theme)
              + text(90, 102, String(first + index + 1), { size: 52, fill: white, weight: 'bold' })
              + text(156, 102, title, { size: 54, weight: 'bold', anchor: 'start' })
              + text(50, 186, words, { size: 38, anchor: 'start' })
              + `<svg x="50" y="220" width="800" height="464" viewBox="0 0 690 400">${box(0, 0, 690, 400, 0, tint)}${picture}</svg>`,
          ),
        )
        .join(''),
  )

/** The sole of a foot, with coloured spots where the pressure is high. */
const sole = () =>
  path(
    'M150 20c60 0 96 60 92 150-3 62-40 92-44 150-4 62-26 92-62 92-40 0-62-36-60-92 3-60-26-92-30-150C42 80 90 20 150 20z',
    skin,
    `stroke="${skinLine}" stroke-width="6"`,
  )
  + disc(150, 100, 44, 'rgb(217 54 54 / 0.55)')
  + disc(130, 350, 36, 'rgb(242 160 26 / 0.6)')
  + disc(190, 190, 26, 'rgb(92 182 78 / 0.6)')

const care = ['足压检测', '风险评估', '定制鞋垫', '定期随访']

/** A maker's advert for the care of diabetic feet. */
const footAdvert = svg(
  900,
  1400,
  box(0, 0, 900, 1400, 0, deep)
    + disc(820, 160, 260, white, 'opacity="0.07"')
    + disc(60, 1240, 300, white, 'opacity="0.07"')
    + text(450, 190, '糖尿病足病', { size: 104, fill: white, weight: 'bold' })
    + text(450, 300, '病程管理解决方案', { size: 72, fill: white, weight: 'bold' })
    + text(450, 400, '早筛查 · 早干预', { size: 44, fill: '#FFD27A' })
    + box(90, 470, 720, 470, 48, white)
    + at(166, 500, 1, sole())
    + at(734, 500, 1, `<g transform="scale(-1 1)">${sole()}</g>`)
    + care
      .map((step, index) => {
        // Two columns and two rows: index 3 lands at 460, 1160. Boxes 350 wide with a gap of 20
        // end at x 810, in line with the white panel above.
        const [x, y] = [90 + (index % 2) * 370, 990 + Math.floor(index / 2) * 170]
        return (
          box(x, y, 350, 140, 32, '#4A9140') + text(x + 175, y + 88, step, { size: 50, fill: white, weight: 'bold' })
        )
      })
      .join(''),
)

/**
 * The argument of leaflet() is the index of the first step, not a page number.
 */
export const remote: Pictures = {
  'app/img/tools/pressure_use_1.png': leaflet(0),
  'app/img/tools/pressure_use_2.png': leaflet(3),
  'app/img/tools/foot_pressure.png': footAdvert,
}
