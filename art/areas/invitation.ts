/*
 * Draws the pictures with which counselors invite patients: a code icon, a panel of benefits, an
 * invitation and a desk card. They leave in two separate maps, one with paths under doctor/ and
 * one with paths under app/img/, so a new picture has to go into the map that matches its path.
 */
import { at, box, colour, disc, glyph, path, spot, stroke, svg, text, type GlyphName, type Pictures } from '../draw.ts'
import { bust } from '../people.ts'

const { theme, deep, tint, white, leaf, ink, line } = colour

/** A card that stands on a desk, with the code on it. */
const deskCard = (x: number, y: number, scale: number) =>
  at(
    x,
    y,
    scale,
    path('M10 250h180l16 34H-6z', line)
      + box(0, 0, 200, 256, 16, white, `stroke="${line}" stroke-width="4"`)
      + box(0, 0, 200, 56, 16, theme)
      + box(0, 36, 200, 20, 0, theme)
      + text(100, 39, '扫码控糖', { size: 28, weight: 'bold', fill: white })
      + glyph('qr-code', 28, 72, 144, { ink, weight: 1.6 })
      + stroke('M56 232h88', leaf, 10),
  )

/**
 * Glyph, title and explanation, drawn from left to right in this order.
 */
const benefits: readonly [GlyphName, string, string][] = [
  ['drop', '血糖解读', '每次测量都有人看'],
  ['chat', '在线答疑', '随时给咨询师留言'],
  ['calendar', '专属方案', '监测、饮食和运动'],
]

export const shipped: Pictures = {
  'doctor/qrcode_table_card.png': spot('qr-code', 'green'),
  'doctor/qrcode_welfare.png': svg(
    690,
    330,
    box(0, 0, 690, 330, 24, tint)
      + text(345, 62, '患者扫码后可获得', { size: 34, weight: 'bold', fill: deep })
      + benefits
        .map(([icon, title, about], index) => {
          // Columns centre on 120, 345 and 570, so the middle one lies on half the panel's width
          // of 690. A fourth would fall at 795, outside the picture, unless the step of 225
          // shrinks.
          const x = 120 + index * 225
          return (
            disc(x, 150, 52, white)
            + glyph(icon, x - 30, 120, 60, { ink: deep })
            + text(x, 246, title, { size: 30, weight: 'bold' })
            + text(x, 286, about, { size: 24, fill: colour.text })
          )
        })
        .join(''),
  ),
}

/**
 * Both pictures keep their words to the left, from x 60, and the bust or the card to the right,
 * from 470 and 480. Longer lines would run into them.
 */
export const remote: Pictures = {
  'app/img/qrcode/invitation.jpg': svg(
    750,
    400,
    box(0, 0, 750, 400, 0, tint)
      + path('M0 320Q375 400 750 320V400H0z', leaf)
      + text(60, 205, '邀请患者加入', { size: 58, weight: 'bold', fill: deep, anchor: 'start' })
      + text(60, 262, '居家血糖智能化管理', { size: 32, fill: colour.text, anchor: 'start' })
      + at(470, 150, 1.04, bust({ hair: 'bob', coat: true, top: '#7DAEDB' })),
  ),
  'app/img/qrcode/desk_card.jpg': svg(
    750,
    520,
    box(0, 0, 750, 520, 0, tint)
      + path('M0 420Q375 500 750 420V520H0z', leaf)
      + text(60, 200, '二维码桌牌', { size: 62, weight: 'bold', fill: deep, anchor: 'start' })
      + text(60, 258, '免费制作，免费邮寄', { size: 34, fill: colour.text, anchor: 'start' })
      + text(60, 306, '放在诊室，患者一扫即加入', { size: 30, fill: colour.text, anchor: 'start' })
      + deskCard(480, 110, 1.05),
  ),
}
