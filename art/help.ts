/*
 * Draws the steps of the meters' guides and files them by path. Each part is drawn around its own
 * 0, 0, moved into place with `at` and joined to the rest as SVG text, so what comes later in a
 * sum lies on top. `scene` closes a sum into a whole picture. The constants are built on load from
 * top to bottom, so a helper has to stand above the first scene that calls it.
 */
import { at, box, colour, disc, stroke, turned, type Pictures } from './draw.ts'
import { arrow, flesh, mirrored, pinch, pointer, press, scene, sleeve } from './hands.ts'
import { meter, pen, phone, strip, waves } from './props.ts'

const { white, ink, skinLine, blood } = colour

/** A tap whose water ends at 0, 0. */
const faucet = () =>
  stroke('M0 0v200', '#A9D3F2', 44)
  + stroke('M-8 10v180M10 30v150', white, 5)
  + stroke('M120 -120v70H10q-10 0 -10 24', '#9AA39C', 34)

/** One of two hands that rub each other, from the right. */
const washing = () =>
  flesh(
    ['M190 50l160 90', 110],
    ['M-20 10l190 50', 44],
    ['M-34 44l200 30', 44],
    ['M-26 78l200 20', 44],
    ['M0 110l180 0', 42],
  ) + sleeve('M282 102l400 230', 128)

const bubbles = [
  [250, 300, 20],
  [300, 340, 14],
  [440, 320, 22],
  [400, 360, 12],
  [210, 250, 12],
  [480, 270, 14],
]
  .map(([x = 0, y = 0, radius = 0]) => disc(x, y, radius, white, 'stroke="#A9D3F2" stroke-width="3"'))
  .join('')

/**
 * The left hand is flipped inside `at`, so it mirrors about x 300 and not about the scene's edge.
 * The bubbles come last to lie over both hands.
 */
const wash = scene(
  at(345, 80, 1, faucet()) + at(300, 190, 0.9, mirrored(washing())) + at(390, 206, 0.9, washing()) + bubbles,
)
const prepare = scene(
  at(110, 40, 0.8, meter()) + at(360, 130, 1.3, strip()) + at(440, 130, 1.3, strip()) + at(545, 62, 0.95, pen()),
)
/**
 * The third line climbs from 358 to 330, so its disc of radius 40 ends at 370, clear of the bottom
 * edge at 400.
 */
const parts = scene(
  at(225, 100, 0.9, meter({ value: '6.2', below: 'mmol/L', withStrip: true }))
    + pointer(330, 60, 520, 60, 1)
    + pointer(400, 190, 520, 190, 2)
    + pointer(370, 358, 520, 330, 3),
)
const insert = scene(
  at(200, 190, 1, meter()) + at(298, 70, 1, strip()) + at(322, 92, 0.9, turned(-28, 0, 0, pinch())) + arrow(230, 56),
)
/** The pen at the side of a fingertip. */
const pricking = () =>
  flesh(['M-60 300H240', 110])
  + stroke('M262 272q26 24 0 56', skinLine, 4)
  + at(282, 262, 1, turned(40, 0, 0, at(-32, -290, 1, pen())))
  + at(420, 100, 0.9, turned(-10, 0, 0, pinch()))
/** The drop on a fingertip at the end of the strip. */
const touching = () =>
  at(330, 210, 1, meter({ value: '---' }))
  + at(428, 114, 1, strip(true))
  + disc(446, 104, 17, blood)
  + at(430, 90, 1, turned(180, 0, 0, press()))
/**
 * `pricking` and `touching` return bare parts, because `sample` shrinks and clips the same parts
 * into one scene.
 */
const prick = scene(pricking())
const touch = scene(touching())
/** Pricking and touching, side by side. */
const sample = scene(
  `<clipPath id="left">${box(0, 0, 338, 400, 0, white)}</clipPath><g clip-path="url(#left)">${at(-50, 30, 0.85, pricking())}</g>`
    + `<clipPath id="right">${box(352, 0, 338, 400, 0, white)}</clipPath><g clip-path="url(#right)">${at(150, 40, 0.85, touching())}</g>`
    + box(338, 0, 14, 400, 0, white),
)
/**
 * The pivot 345, 200 is 290 + 55 and 145 + 55, half of the 110 given to `waves`; change these
 * numbers together, or the quarter turn also shifts the sign.
 */
const read = scene(
  at(90, 44, 0.78, meter({ value: '6.2', below: 'mmol/L' }))
    + turned(90, 345, 200, waves(290, 145, 110))
    + at(430, 30, 0.82, phone('6.2')),
)
const connect = scene(
  at(90, 44, 0.78, meter({ value: 'on' }))
    + at(184, 270, 0.8, press())
    + turned(90, 365, 140, waves(315, 90, 100))
    + at(450, 30, 0.82, box(0, 0, 220, 420, 34, ink) + box(12, 12, 196, 396, 24, white) + waves(40, 120, 140)),
)
/** A fresh strip takes the place of the used one. */
const change = scene(
  at(60, 190, 1, meter({ value: 'Er' }))
    + at(158, 94, 1, strip(true))
    + stroke('M420 130Q330 40 240 120M248 84l-8 36 36 -2', colour.deep, 12)
    + at(420, 180, 1.3, strip())
    + at(466, 230, 0.9, turned(-6, 0, 0, pinch())),
)
/** What the meter shows where it has no number. */
const displays = scene(at(100, 60, 0.9, meter({ value: 'HI' })) + at(374, 60, 0.9, meter({ value: 'LO' })))

/**
 * Puts the folder before each name: '1.jpg' in '947' becomes 'my/help/947/1.jpg'. The ending is
 * only part of the path; the picture is SVG text either way.
 */
const inFolder = (folder: string, pictures: Pictures): Pictures =>
  Object.fromEntries(Object.entries(pictures).map(([file, picture]) => [`my/help/${folder}/${file}`, picture]))

/** The steps of each meter's guide, and the pictures of the help page. */
export const help: Pictures = {
  ...inFolder('947', {
    '1.jpg': wash,
    '2.jpg': prepare,
    '3.jpg': parts,
    '4.jpg': insert,
    '5.jpg': prick,
    '6.jpg': touch,
    '7.jpg': read,
  }),
  ...inFolder('RT-3', { '1.png': prepare, '2.png': insert, '3.png': prick, '4.png': touch, '5.png': read }),
  ...inFolder('RT2', { '1.png': wash, '2.jpg': insert, '3.jpg': prick, '4.jpg': touch, '5.jpg': read }),
  ...inFolder('RT-3NET', { '1.jpg': connect, '2.png': insert, '3.png': sample, '4.png': read }),
  ...inFolder('question', { 'q1.jpg': change, 'q2.jpg': displays }),
}
