/*
 * Draws the paid membership's benefit icons, its home banner and six steps that introduce it. Each
 * step stacks small parts on a phone's screen: a bar at the top, then a value, choices or a
 * button, whose positions are fixed in the phone's coordinates. The finger's position is given
 * separately, so it must be changed along with whatever it points at.
 */
import { at, box, colour, disc, glyph, type GlyphName, spot, stroke, text, type Pictures } from '../draw.ts'
import { press, scene } from '../hands.ts'
import { banner } from './home.ts'

const { theme, deep, white, ink, ground, line } = colour

/**
 * Keys complete the file name, so report gives benefit_report.png.
 */
const benefits: Record<string, GlyphName> = {
  report: 'report',
  remind: 'bell',
  family: 'team',
  counselor: 'headset',
  storage: 'shield',
}

/** A phone, of which the lower end is not seen, and the finger on what is to be tapped. */
const step = (screen: string, x: number, y: number) =>
  scene(
    at(210, 30, 1, box(0, 0, 270, 460, 36, ink) + box(12, 12, 246, 460, 26, ground) + screen)
      + at(210 + x, 30 + y, 0.5, press()),
  )

/**
 * The second box squares off the lower corners of the first. Both end at 82, so the bar is round
 * at the top and straight below.
 */
const bar = (icon: GlyphName) =>
  box(12, 12, 246, 70, 24, theme) + box(12, 48, 246, 34, 0, theme) + glyph(icon, 113, 26, 44, { ink: white, weight: 2 })
/**
 * A thick stroke in place of legible text; y is the middle of the line, not a baseline.
 */
const words = (x: number, y: number, length: number, fill: string = line) => stroke(`M${x} ${y}h${length}`, fill, 12)
/**
 * The stroke runs from 100 to 170, centred on 135 like the button itself.
 */
const button = (y: number) => box(28, y, 214, 60, 30, deep) + words(100, y + 30, 70, white)
/**
 * Fixed markup shared by three of the steps. It ends at y 220, so what follows it on the screen
 * starts lower.
 */
const value = box(28, 100, 214, 120, 16, white) + text(135, 180, '6.2', { size: 68, weight: 'bold', fill: deep })
/**
 * The chosen place counts from 0, and one outside the range leaves every tile in the off colour.
 */
const choices = (chosen: number, kinds: number, height: number, on: string, off: string) =>
  Array.from({ length: kinds }, (_, place) => {
    // Two to a row, with a gap of 14 between rows. With a height of 60, place 3 falls at 140, 174,
    // and the fourth step's finger at 222, 214 rests on that tile.
    const [x, y] = [28 + (place % 2) * 112, 100 + Math.floor(place / 2) * (height + 14)]
    const isChosen = place === chosen
    return box(x, y, 102, height, 22, isChosen ? on : off) + words(x + 28, y + height / 2, 46, isChosen ? white : line)
  }).join('')

/**
 * The finger's coordinates count from the phone's upper left corner, because step adds the phone's
 * own offset of 210, 30.
 */
export const remote: Pictures = {
  ...Object.fromEntries(
    Object.entries(benefits).map(([name, icon]) => [`app/img/quorvel_plus/benefit_${name}.png`, spot(icon, 'amber')]),
  ),
  'app/img/home/banner_plus.png': banner({
    ground: '#FBF3E2',
    wave: '#EFD9A8',
    accent: '#7A5200',
    title: '沃岚PLUS会员',
    below: '血糖周报、异常提醒、优先咨询',
    call: '看看权益',
    picture: at(780, 44, 1, disc(96, 96, 96, '#F7B637') + glyph('crown', 26, 22, 140, { ink: white, weight: 1.6 })),
  }),
  'app/img/quorvel_plus/introduce_1.png': step(
    bar('user')
      + box(28, 100, 214, 150, 16, white)
      + disc(76, 148, 30, '#D3ECCE')
      + words(124, 148, 84)
      + glyph('crown', 50, 192, 44, { ink: '#B87A00', weight: 2 })
      + words(112, 216, 84, '#F7B637'),
    200,
    222,
  ),
  'app/img/quorvel_plus/introduce_2.png': step(
    bar('crown') + choices(0, 2, 120, '#E09A4F', '#FFE4BF') + button(262),
    196,
    300,
  ),
  'app/img/quorvel_plus/introduce_3.png': step(bar('home') + value + button(250), 196, 288),
  'app/img/quorvel_plus/introduce_4.png': step(bar('clock') + choices(3, 6, 60, theme, white), 222, 214),
  'app/img/quorvel_plus/introduce_5.png': step(
    bar('drop')
      + value
      + [1, 2, 3, 4, 5, 6]
        .map((digit, place) => {
          // Three digits to a row: 6 is at place 5 and falls at 176, 306. The finger at 214, 338
          // is on it, so a change to the grid has to move both.
          const [x, y] = [28 + (place % 3) * 74, 240 + Math.floor(place / 3) * 66]
          return box(x, y, 66, 56, 10, white) + text(x + 33, y + 38, String(digit), { size: 28 })
        })
        .join(''),
    214,
    338,
  ),
  'app/img/quorvel_plus/introduce_6.png': step(
    bar('drop') + value + box(28, 250, 214, 60, 30, deep) + glyph('check', 111, 256, 48, { ink: white, weight: 2.6 }),
    196,
    292,
  ),
}
