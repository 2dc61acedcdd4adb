/*
 * Draws the member levels' heads, the icons of their privileges, the marks for the level display
 * and the pictures of the rules. The position in the list of metals is the level: it picks the
 * colours, the number of leaves and the file name, where level 0 gets the name for newly
 * registered users and level 3 ends in 03. The level names follow the same order and label the
 * rows of the tables, so a new level needs an entry in both lists and a row in each table that
 * covers the levels.
 */
import {
  at,
  box,
  colour,
  disc,
  glyph,
  type GlyphName,
  hues,
  path,
  type Pictures,
  spot,
  stroke,
  svg,
  text,
} from '../draw.ts'

const { deep, theme, white, line } = colour

/** Each level has its own metal: rim, face, ink and the ground behind it. */
const metals = [
  ['#A9C9A2', '#E4F3E1', deep, '#EAF6E8'],
  ['#D39A6A', '#F6DFC9', '#8A4B1C', '#FBF0E6'],
  ['#AEB7C0', '#E9EDF1', '#56616C', '#EEF1F4'],
  ['#F7B637', '#FFE4A3', '#8F5500', '#FEF4E1'],
  ['#7DAEDB', '#DCEBFA', '#2A659F', '#E8F1FA'],
] as const
type Metal = (typeof metals)[number]

/**
 * Drawn around the origin, so whoever uses it has to move it into place, as the head does with
 * 351, 135.
 */
const emblem = ([rim, face, ink]: Metal) =>
  disc(0, 0, 92, rim) + disc(0, 0, 74, face) + glyph('crown', -50, -54, 100, { ink, weight: 1.5, fill: white })

/** The head of a level: its emblem, with one more pair of leaves for each higher level. */
function head(metal: Metal, level: number) {
  // The third colour, the ink, is left out here because the emblem reads it from the metal itself.
  const [rim, face, , ground] = metal
  // Level 0 gives an empty list and so no leaves. Each further pair stands 50 farther out and 8
  // lower, and is 5 shorter in radius: step 3 lies 286 from the middle with a radius of 29. At
  // step 5 the right leaf's centre would be at 737, beyond the width of 702.
  const leaves = Array.from({ length: level }, (_, step) =>
    [-1, 1].map((side) =>
      at(
        351 + side * (136 + step * 50),
        138 + step * 8,
        1,
        `<ellipse rx="15" ry="${44 - step * 5}" fill="${rim}" transform="rotate(${side * 24})"/>`,
      ),
    ),
  )
  // The corner discs come before the leaves, because at level 4 the outer left leaves, around 115,
  // 154 and 65, 162, lie over the lower disc.
  return svg(
    702,
    270,
    box(0, 0, 702, 270, 0, ground)
      + disc(60, 250, 130, face)
      + disc(660, 20, 110, face)
      + leaves.flat().join('')
      + at(351, 135, 1, emblem(metal)),
  )
}

/**
 * The outline comes first, then the lines of the facets, on a field of 24. It is scaled by 3 to
 * fill 72, which also makes its stroke of 1.5 a width of 4.5.
 */
const diamond = 'M7 4.5h10l4 5.5-9 10L3 10zM3 10h18M9 10l3 10 3-10M7 4.5L9 10M17 4.5L15 10M12 4.5L9 10M12 4.5L15 10'

/** What a level brings: lit once the user has reached it. */
const privileges: readonly (readonly [code: string, icon: GlyphName])[] = [
  ['01', 'meter'],
  ['02', 'bag'],
  ['03', 'gift'],
  ['04', 'chat'],
  ['05', 'percent'],
]

/**
 * Lowest level first, matched to table rows by position. A row beyond the fifth would get an empty
 * name.
 */
const levels = ['注册会员', '普通会员', '银牌会员', '金牌会员', '钻石会员'] as const

/** A table whose first column names the levels. */
function levelTable(heads: readonly string[], rows: readonly (readonly string[])[]) {
  const [width, row] = [702, 84]
  const first = 190
  // The columns after the first share what is left evenly: two heads get 256 each, with middles at
  // 318 and 574, and one head gets 512.
  const column = (width - first) / heads.length
  const middle = (index: number) => first + column * (index + 0.5)
  // One row more than the data, for the heads: five levels make 504.
  const height = row * (rows.length + 1)
  return svg(
    width,
    height,
    box(0, 0, width, height, 24, white)
      + path(`M0 24A24 24 0 0 1 24 0H${width - 24}a24 24 0 0 1 24 24V${row}H0z`, hues.green.tint)
      + heads.map((words, index) => text(middle(index), 53, words, { size: 30, weight: 'bold', fill: deep })).join('')
      + text(first / 2, 53, '会员等级', { size: 30, weight: 'bold', fill: deep })
      + rows
        .map((cells, index) => {
          // Data starts one row down, below the heads. The first row gets no rule above it, since
          // the edge of the tinted head already divides them.
          const y = row * (index + 1)
          return (
            (index ? stroke(`M24 ${y}H${width - 24}`, '#E7E5DF', 2) : '')
            + text(first / 2, y + 53, levels[index] ?? '', { size: 30, weight: 'bold' })
            + cells.map((cell, place) => text(middle(place), y + 53, cell, { size: 30, fill: colour.text })).join('')
          )
        })
        .join(''),
  )
}

/** What the app shows until it has the picture host's own list. */
export const remote: Pictures = {
  ...Object.fromEntries(
    metals.map((metal, level) => [
      `app/img/member_level/${level ? `member_level_0${level}` : 'member_level_regist'}.png`,
      head(metal, level),
    ]),
  ),
  ...Object.fromEntries(
    privileges.flatMap(([code, icon]) => [
      [`app/img/member_level/member_level_icon_${code}_on.png`, spot(icon, 'amber')],
      [`app/img/member_level/member_level_icon_${code}_off.png`, spot(icon, 'grey')],
    ]),
  ),
  'app/img/member_level/member_level_current.png': svg(
    72,
    88,
    path('M36 84L22 62A32 32 0 1 1 50 62z', '#F7B637') + glyph('crown', 14, 10, 44, { ink: '#8F5500', fill: white }),
  ),
  'app/img/member_level/member_level_diamond.png': svg(
    72,
    72,
    at(0, 0, 3, path(diamond, hues.blue.tint, `stroke="${hues.blue.line}" stroke-width="1.5"`)),
  ),
  'app/img/member_level/member_level_point.png': svg(
    48,
    48,
    disc(24, 24, 22, theme) + glyph('check', 8, 8, 32, { ink: white, weight: 3 }),
  ),
  'app/img/member_level/member_level_point_current.png': svg(
    48,
    48,
    disc(24, 24, 22, white) + disc(24, 24, 18, 'none', `stroke="${theme}" stroke-width="8"`),
  ),
  'app/img/member_level/member_level_point_lock.png': svg(
    48,
    48,
    disc(24, 24, 22, line) + glyph('lock', 11, 9, 26, { ink: white, weight: 2.4 }),
  ),
  'app/img/member_level/member_level_rules_01.png': levelTable(
    ['下单折扣', '购物返禾点'],
    [
      ['—', '1倍'],
      ['—', '1倍'],
      ['9.5折', '1.2倍'],
      ['9折', '1.5倍'],
      ['8.8折', '2倍'],
    ],
  ),
  'app/img/member_level/member_level_rules_02.png': levelTable(
    ['所需成长值'],
    [['0'], ['100'], ['900'], ['4000'], ['5000']],
  ),
  'app/img/member_level/member_level_rules_03.png': svg(
    702,
    200,
    box(0, 0, 702, 200, 24, white)
      + at(40, 28, 1, spotted('bag'))
      + text(210, 90, '商城购物', { size: 36, weight: 'bold', anchor: 'start' })
      + text(210, 142, '每消费1元，获得1成长值', { size: 32, fill: colour.text, anchor: 'start' }),
  ),
}

/**
 * Has to stay a function declaration: the map above calls it while the module loads, and a const
 * defined down here would not be ready by then.
 */
function spotted(icon: GlyphName) {
  return disc(84, 84, 52, hues.amber.tint) + glyph(icon, 14, 14, 116, { ink: hues.amber.line, weight: 1.6 })
}
