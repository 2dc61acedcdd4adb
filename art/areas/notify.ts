import { disc, glyph, hues, svg, type GlyphName, type Hue, type Pictures } from '../draw.ts'

const sign = (icon: GlyphName, hue: Hue) =>
  svg(144, 144, disc(72, 72, 72, hues[hue].tint) + glyph(icon, 33, 33, 78, { ink: hues[hue].line, weight: 1.7 }))

/** The kinds of notices on the message tab. */
export const shipped: Pictures = {
  'notify/jiaoyi.png': sign('wallet', 'amber'),
  'notify/wuliu.png': sign('truck', 'blue'),
  'notify/hudong.png': sign('flower', 'green'),
  'notify/tongzhi.png': sign('bell', 'red'),
}

/** What others do with a user's posts. */
export const remote: Pictures = {
  'app/img/notify/comment.png': sign('chat', 'green'),
  'app/img/notify/praise.png': sign('like', 'amber'),
  'app/img/notify/letter.png': sign('send', 'blue'),
}
