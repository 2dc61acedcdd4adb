/*
 * Draws the greeting's ground and a round button as layered SVG, where each later fragment covers
 * what lies under it. The dark panel from 1130 down therefore follows the two doctors and hides
 * their lower ends. In the button, the raw clipPath and group tags enclose the bust, and the group
 * must be closed before the red label, which reaches beyond the clipping circle.
 */
import { at, box, colour, disc, glyph, path, stroke, svg, turned, type Pictures } from '../draw.ts'
import { bust } from '../people.ts'

const gold = '#FDD159'
const dark = '#1D4718'

/**
 * Eighteen wedges at steps of 20 degrees make a full turn. Their common tip, 390, 190, is also the
 * turning point, so a change to one needs the same change to the other.
 */
const rays = Array.from({ length: 18 }, (_, index) =>
  turned(index * 20, 390, 190, path('M390 190L360-700H420z', '#FFFFFF', 'opacity="0.035"')),
).join('')

/**
 * It turns about its own upper left corner, so x and y stay put whatever the angle.
 */
const ribbon = (x: number, y: number, angle: number, fill: string) => turned(angle, x, y, box(x, y, 34, 12, 6, fill))

/** The doctors' day: the ground on which the greeting is drawn, at twice its size, and the button that leads to it. */
export const remote: Pictures = {
  'app/img/activity/doctor_day_ground.jpg': svg(
    780,
    1400,
    box(0, 0, 780, 1400, 0, '#2A6023')
      + rays
      + box(12, 12, 756, 1376, 44, 'none', `stroke="${gold}" stroke-width="4" opacity="0.7"`)
      + box(24, 24, 732, 1352, 36, dark, 'opacity="0.45"')
      + glyph('heart', 350, 66, 80, { ink: gold, fill: gold, weight: 1 })
      + stroke('M368 106h14l8-16 10 30 8-14h14', dark, 5)
      + ribbon(150, 110, -20, colour.amber)
      + ribbon(230, 84, 25, colour.leaf)
      + ribbon(560, 96, -30, colour.leaf)
      + ribbon(620, 130, 15, colour.amber)
      + disc(190, 160, 7, gold)
      + disc(600, 84, 7, gold)
      + disc(390, 1100, 190, '#3F8A35')
      + at(170, 900, 1, bust({ hair: 'short', coat: true, top: '#7DAEDB', glasses: true }))
      + at(370, 900, 1, bust({ hair: 'bun', coat: true, top: colour.deep }))
      + box(24, 1130, 732, 246, 36, dark)
      + box(24, 1130, 732, 60, 0, dark),
  ),
  'app/img/activity/doctor_day_button.png': svg(
    264,
    264,
    disc(132, 132, 128, gold)
      + disc(132, 132, 114, '#2A6023')
      + `<clipPath id="round"><circle cx="132" cy="132" r="114"/></clipPath><g clip-path="url(#round)">`
      + at(32, 36, 0.84, bust({ hair: 'bob', coat: true, top: '#7DAEDB' }))
      + '</g>'
      + box(22, 188, 220, 56, 28, '#D93636')
      + `<text x="132" y="228" font-size="36" font-weight="bold" fill="${colour.white}" text-anchor="middle">医师节快乐</text>`,
  ),
}
