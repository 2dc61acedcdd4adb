/*
 * Draws four views of the app in a PC window, to introduce its web client. One frame holds the
 * title, the window and the menu, and takes a ready drawn content for the field on the right. The
 * contents are sample screens with fixed data, built once while the module loads. They use
 * coordinates that start at their own corner, and the frame shrinks them to 0.95 to fit beside the
 * menu.
 */
import { at, box, colour, disc, glyph, type GlyphName, path, type Pictures, stroke, svg, text } from '../draw.ts'

const { deep, tint, theme, white, leaf, ink, line, ground, amber, red } = colour

/**
 * The order matters: page() marks an entry by its index, and the numbers 0 to 3 in the exported
 * map refer to it.
 */
const menu: readonly (readonly [glyph: GlyphName, name: string])[] = [
  ['patient', '我的患者'],
  ['bubbles', '患者留言'],
  ['target', '控糖方案'],
  ['chart', '数据统计'],
]

/** The app in the window of a PC, one of its menu's entries open; `content` has a field of 530 by 400. */
const page = (chosen: number, title: string, content: string) =>
  svg(
    750,
    560,
    box(0, 0, 750, 560, 0, tint)
      + text(375, 58, title, { size: 34, weight: 'bold', fill: deep })
      + box(30, 86, 690, 444, 18, white, `stroke="${line}" stroke-width="3"`)
      + path('M30 130v-26a18 18 0 0 1 18-18h654a18 18 0 0 1 18 18v26z', deep)
      + text(54, 117, '沃岚糖小帆', { size: 22, weight: 'bold', fill: white, anchor: 'start' })
      + [0, 1, 2].map((index) => disc(640 + index * 26, 108, 7, leaf)).join('')
      + menu
        .map(([name, words], index) => {
          // Entries are 50 high and 62 apart, so the four of them start at 150, 212, 274 and 336.
          const y = 150 + index * 62
          const isChosen = index === chosen
          return (
            box(42, y, 140, 50, 10, isChosen ? tint : white)
            + glyph(name, 50, y + 12, 26, { ink: isChosen ? deep : colour.text, weight: 1.8 })
            + text(82, y + 33, words, { size: 21, fill: isChosen ? deep : colour.text, anchor: 'start' })
          )
        })
        .join('')
      + stroke('M194 132V528', line, 3)
      + at(204, 140, 0.95, content),
  )

const names = ['陈建国', '杨少华', '朱雅琴', '梁志强', '吴敏']
const patients = names
  .map((name, row) => {
    // Values are matched to names by row, and the colour is set by hand, not worked out from the
    // value. Whoever changes a reading has to choose its colour as well. A name without a reading
    // falls back to a blank value.
    const [value, tone] = (
      [
        ['5.8', deep],
        ['12.4', '#8F5500'],
        ['6.3', deep],
        ['3.4', red],
        ['7.1', deep],
      ] as const
    )[row] ?? ['', ink]
    const y = 14 + row * 74
    return (
      disc(44, y + 28, 24, leaf)
      + glyph('user', 28, y + 12, 32, { ink: deep })
      + text(84, y + 37, name, { size: 24, anchor: 'start' })
      + text(330, y + 37, value, { size: 28, weight: 'bold', fill: tone })
      + text(440, y + 36, 'mmol/L', { size: 20, fill: colour.text })
      + stroke(`M20 ${y + 64}h490`, line, 2)
    )
  })
  .join('')

/**
 * The width is not measured from the words, so the caller has to leave room. Twelve full-width
 * characters at size 23 take 276, and with 20 on both sides that makes 316, which fits the 330 of
 * the first bubble.
 */
const bubble = (x: number, y: number, width: number, fill: string, words: string) =>
  box(x, y, width, 58, 16, fill) + text(x + 20, y + 38, words, { size: 23, anchor: 'start' })
/**
 * The patient's messages start at x 20 and the answers end at x 520, so an answer's x is 520 less
 * its width: 370 wide starts at 150.
 */
const chat =
  bubble(20, 20, 330, ground, '林医生，早餐后血糖有点高')
  + bubble(190, 104, 330, leaf, '早餐吃了什么？主食多少？')
  + bubble(20, 188, 250, ground, '一碗粥，两个包子')
  + bubble(150, 272, 370, leaf, '粥换成杂粮饭，明天再测一次')
  + box(20, 350, 500, 44, 12, white, `stroke="${line}" stroke-width="3"`)

/**
 * Spreading the string gives one entry per character, so seven columns.
 */
const days = [...'一二三四五六日']
const plan =
  days.map((day, column) => text(150 + column * 56, 44, day, { size: 24, fill: colour.text })).join('')
  + ['早餐前', '早餐后', '午餐后', '晚餐后', '睡前']
    .map((period, row) => {
      const y = 70 + row * 62
      const cells = days.map((_, column) => {
        // The first row is ticked on all days, the others in a pattern that moves from row to row.
        // Row 1 gets columns 1 and 4, row 2 gets 2 and 5, and row 3 gets 0, 3 and 6.
        const isPlanned = row === 0 || (row + column * 2) % 3 === 0
        return (
          box(126 + column * 56, y, 48, 50, 8, isPlanned ? theme : ground)
          + (isPlanned ? glyph('check', 136 + column * 56, y + 11, 28, { ink: white, weight: 2.4 }) : '')
        )
      })
      return text(16, y + 33, period, { size: 24, anchor: 'start' }) + cells.join('')
    })
    .join('')

/**
 * Bars hang from a computed top so that they stand on y 300: a height of 235 starts at 65. The
 * dark base line is drawn last to cover their feet and the pale line at the same height.
 */
const statistics =
  [0, 1, 2, 3].map((row) => stroke(`M20 ${60 + row * 80}h490`, line, 2)).join('')
  + [150, 190, 130, 215, 180, 235]
    .map((height, index) => box(48 + index * 80, 300 - height, 44, height, 8, index === 1 ? amber : theme))
    .join('')
  + stroke('M20 300h490', colour.text, 3)
  + text(265, 350, '本周血糖达标率 76%', { size: 27, weight: 'bold', fill: deep })

/**
 * The index, the title and the content of a page belong together; a wrong index would highlight
 * another menu entry than the one shown.
 */
export const remote: Pictures = {
  'app/img/web_client/web_client_introduce_01.png': page(0, '一屏看清所有患者', patients),
  'app/img/web_client/web_client_introduce_02.png': page(1, '用键盘回复留言', chat),
  'app/img/web_client/web_client_introduce_03.png': page(2, '为患者下达控糖方案', plan),
  'app/img/web_client/web_client_introduce_04.png': page(3, '查看统计数据', statistics),
}
