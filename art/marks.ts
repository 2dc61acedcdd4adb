/*
 * Builds the app's small pictures and collects them in one map from path to picture. Most entries
 * are a single call to `spot`, `button` or `mark`; the helpers here draw the families that need
 * more, such as pairs of states that must line up, medals and lanterns. A still picture is one SVG
 * text, while the shop's moving icons are lists of frames. Everything is built on load from top to
 * bottom, so helpers stand above the map that uses them. art/index.ts spreads this map first, so a
 * later map with the same path would replace an entry.
 */
import {
  at,
  box,
  button,
  coin,
  colour,
  disc,
  frames,
  glyph,
  hues,
  label,
  mark,
  path,
  silhouette,
  spot,
  stroke,
  svg,
  swing,
  text,
  turned,
  type GlyphName,
  type Picture,
  type Pictures,
} from './draw.ts'

/**
 * The palette's `text` is left out here because that name is the imported lettering function; the
 * one place that needs the colour writes `colour.text`.
 */
const { theme, deep, amber, red, blue, white, grey, line } = colour
const gold = '#FFC83D'

/**
 * Gives both states of one tab, the plain outline and the filled one, under two paths made from
 * `name`. Both use the icon at the same size and a weight of 1.9, so it doesn't jump when the
 * state changes.
 */
function tab(name: string, icon: GlyphName, inside: string): Pictures {
  // Shared by both states, and also the source of the scale for `inside`: 72 / 24 = 3, the same
  // factor `glyph` uses, so details can be written on the icons' grid of 24.
  const size = 72
  // `inside` is painted after the filled icon, since the fill would otherwise cover it. Its line
  // widths grow with the scale too: 1.75 becomes 5.25 pixels.
  return {
    [`tabbar/${name}.png`]: mark(icon, grey, { size }),
    [`tabbar/${name}_selected.png`]: svg(
      size,
      size,
      glyph(icon, 0, 0, size, { ink: theme, fill: theme, weight: 1.9 }) + at(0, 0, size / 24, inside),
    ),
  }
}

/**
 * The first argument is the name in the path and the second the icon, and the two may differ, as
 * with 'notify' and 'chat'. The white details bring back what the solid fill hides, such as the
 * door of the house. An empty text adds an empty group, which draws nothing.
 */
const tabs: Pictures = {
  ...tab('index', 'home', stroke('M10 20V15h4v5', white, 1.75)),
  ...tab('shop', 'bag', stroke('M8.5 11.5a3.5 3.5 0 0 0 7 0', white, 1.75)),
  ...tab('notify', 'chat', stroke('M8.5 9h7M8.5 12.5h4.5', white, 1.75)),
  ...tab('community', 'flower', disc(12, 12.3, 2.2, white)),
  ...tab('my', 'user', ''),
}

/** A mark that says whether something is there: lit with a dot, or dim. */
const lit = (icon: GlyphName) =>
  svg(96, 96, glyph(icon, 6, 10, 80, { ink: deep, weight: 1.75, fill: hues.green.tint }) + disc(80, 18, 12, red))
/**
 * Keeps the position and size that `lit` uses, so swapping the two changes only colour, fill and
 * dot. In the map below, names ending in 1 take `lit` and names ending in 0 take `dim`.
 */
const dim = (icon: GlyphName) => svg(96, 96, glyph(icon, 6, 10, 80, { ink: line, weight: 1.75 }))

/** Influence factors of a reading, by their codes. */
const factors: readonly GlyphName[] = ['glass', 'food', 'pill', 'sport', 'syringe']
/**
 * The place in `factors` is the code in the path: 'pill' stands at 2 and gives
 * remark_enabled_iv2.png and remark_no_enabled_iv2.png. Add new icons at the end, because moving
 * one renames the pictures after it. The return type keeps each pair a tuple, so the resulting map
 * stays typed.
 */
const factorMarks = Object.fromEntries(
  factors.flatMap((icon, code): [string, Picture][] => [
    [`glucose/remark_enabled_iv${code}.png`, button(icon, theme, { size: 120 })],
    [`glucose/remark_no_enabled_iv${code}.png`, button(icon, '#EAE8E2', { size: 120, ink: grey })],
  ]),
)

/**
 * The ribbon goes first so that the face, which starts at y 26, covers its ends at y 30. The
 * star's square of 34 begins at 31, 41 to be centred on the disc at 48, 58.
 */
const medal = (ribbon: string, face: string, ink: string) =>
  svg(
    96,
    96,
    path('M22 4h18l12 26H34zM74 4H56L44 30h18z', ribbon)
      + disc(48, 58, 32, face)
      + disc(48, 58, 24, 'none', `stroke="${ink}" stroke-width="3"`)
      + glyph('star', 31, 41, 34, { ink, fill: ink }),
  )

/**
 * The heavier line makes up for the small size: the icon gets 72 * 0.56 = 40 pixels, where a
 * weight of 2.4 is about 4 pixels wide and the default 1.75 would be about 3.
 */
const progress = (icon: GlyphName, fill: string) => button(icon, fill, { size: 72, weight: 2.4 })

/** The two steps of getting a meter, done and not. */
const step = (icon: GlyphName, done: boolean) =>
  done
    ? svg(96, 96, disc(48, 48, 44, theme) + glyph(icon, 22, 22, 52, { ink: white, weight: 1.9 }))
    : svg(
        96,
        96,
        disc(48, 48, 43, white, `stroke="${line}" stroke-width="3"`)
          + glyph(icon, 22, 22, 52, { ink: grey, weight: 1.9 }),
      )

/** The close button below a dialog, on the dark mask. */
const closeMark = svg(
  96,
  96,
  disc(48, 48, 42, 'none', `stroke="${white}" stroke-width="5"`)
    + glyph('close', 22, 22, 52, { ink: white, weight: 2.2 }),
)

/**
 * The caps are drawn before the body, which overlaps each by 2 pixels and so leaves no gap. The
 * ribs come last and run from 22 to 86, the full height of the ellipse. The middle thread ends at
 * 118, and its round end of 2 pixels just fits the height of 120.
 */
const lantern = (body: string, trim: string, ink: string) =>
  svg(
    96,
    120,
    stroke('M48 2v14M48 92v10M40 102v14M48 102v16M56 102v14', trim, 4)
      + box(32, 14, 32, 10, 4, trim)
      + box(32, 84, 32, 10, 4, trim)
      + `<ellipse cx="48" cy="54" rx="42" ry="32" fill="${body}"/>`
      + stroke('M48 22v64M30 25c-12 18-12 40 0 58M66 25c12 18 12 40 0 58', ink, 3),
  )

/**
 * The box is inset by 3 because half of its 5 pixel border lies outside it; at 0 the picture's
 * edge would cut the border. `words` go into the SVG as they are, so they must hold no markup
 * characters. At size 36, three Chinese characters take about 108 of the 162 pixels.
 */
const doneStamp = (words: string, ink: string) =>
  svg(
    168,
    72,
    box(3, 3, 162, 66, 14, '#FFFFFF', `stroke="${ink}" stroke-width="5"`)
      + text(84, 48, words, { size: 36, fill: ink, weight: 'bold' }),
  )

/** Round pictures of the shop's top row, each with one small movement. */
const shopIcon = (fill: string, draw: (moment: number) => string) =>
  frames(20, (moment) => svg(132, 132, disc(66, 66, 64, white) + disc(66, 66, 56, fill) + draw(moment)))

/**
 * Each movement has to come back to its start after one round, or the loop jumps. The crown and
 * the truck follow a full sine: at moment 0.25 the crown leans 10 degrees and the truck stands 10
 * pixels to the right, while its road stays still. The headset's halo grows from 70, where the
 * disc hides it, to 89, just inside the picture's half width of 90.
 */
const shopIcons: Pictures = {
  'shop/member.gif': shopIcon('#FDEFD2', (moment) =>
    turned(
      10 * Math.sin(moment * 2 * Math.PI),
      66,
      90,
      glyph('crown', 28, 26, 76, { ink: hues.amber.line, fill: gold }),
    ),
  ),
  'shop/wuliu.gif': shopIcon(
    '#DCEBFA',
    (moment) =>
      glyph('truck', 26 + 10 * Math.sin(moment * 2 * Math.PI), 26, 76, { ink: hues.blue.line })
      + stroke('M34 102h64', hues.blue.line, 4),
  ),
  'shop/hedian.gif': shopIcon('#E4F3E1', (moment) => {
    // The coin seems to spin by getting narrower and wider again. `Math.abs` keeps the second half
    // of the round from mirroring it, and the floor of 0.12 leaves a thin edge at moment 0.5,
    // where the cosine is 0 and the coin would vanish.
    const width = Math.max(0.12, Math.abs(Math.cos(moment * Math.PI)))
    // Scaling pulls the coin towards x 0, so the shift puts its centre back: at width 0.12 it is
    // 58.08 + 66 * 0.12 = 66.
    return `<g transform="translate(${66 * (1 - width)} 0) scale(${width} 1)">${coin(66, 66, 40)}</g>`
  }),
  'shop/main_custom_service.gif': frames(20, (moment) =>
    svg(
      180,
      180,
      disc(90, 90, 70 + 19 * swing(moment), '#CDE9C8')
        + disc(90, 90, 70, theme)
        + glyph('headset', 42, 42, 96, { ink: white }),
    ),
  ),
}

/**
 * Each key is a path of its own, so one drawing may stand under several, like `closeMark`. Keys
 * written out here come after the spreads and would win over an equal one from them. Where shapes
 * overlap, order matters: in 'community/question_add.png' the faint shadow lies 8 pixels lower and
 * goes first, and in 'my/my02.png' a white disc clears the room for the heart centred on it at
 * 104, 104.
 */
export const marks: Pictures = {
  ...tabs,
  ...factorMarks,
  ...shopIcons,

  'glucose/timeedit.png': mark('edit', deep),
  'glucose/doctor_patient_detail_standard_green.png': medal(deep, theme, white),
  'glucose/doctor_patient_detail_standard.png': medal('#D9D6CE', '#E4E2DB', white),
  'patient/heart.png': mark('heart', red, { fill: '#FBDAD8' }),
  'patient/bp.png': mark('pressure', deep),

  'chat/plan.png': spot('target', 'green', 168),
  'chat/chat_report.png': spot('report', 'blue', 168),
  'chat/plan2.png': spot('target', 'green', 168),
  'chat/chat_report2.png': spot('report', 'blue', 168),
  'chat/chatgroup.png': svg(
    240,
    240,
    box(0, 0, 240, 240, 0, '#D3ECCE') + glyph('team', 48, 44, 148, { ink: deep, weight: 1.6 }),
  ),
  'report/report.png': spot('report', 'blue'),

  'community/question_award.png': svg(72, 72, coin(36, 36, 34)),
  'community/solve.png': doneStamp('已解决', deep),
  'community/caina.png': doneStamp('已采纳', hues.amber.line),
  'community/answer.png': svg(
    72,
    72,
    box(2, 2, 68, 68, 16, theme) + text(36, 51, '答', { size: 42, fill: white, weight: 'bold' }),
  ),
  'community/question_add.png': svg(
    192,
    192,
    disc(96, 102, 82, '#262B27', 'opacity="0.10"')
      + disc(96, 94, 82, theme)
      + glyph('plus', 46, 44, 100, { ink: white, weight: 2.2 }),
  ),
  'community/comment.png': mark('chat', colour.text),
  'image/dou.png': svg(72, 72, coin(36, 36, 34)),

  'my/message.png': spot('mobile', 'blue'),
  'my/wechat.png': spot('bubbles', 'green'),
  'my/system.png': spot('bell', 'amber'),
  'my/my01.png': spot('user', 'green'),
  'my/my02.png': svg(
    144,
    144,
    disc(84, 84, 52, hues.red.tint)
      + glyph('team', 10, 14, 112, { ink: hues.red.line, weight: 1.65 })
      + disc(104, 104, 30, white)
      + glyph('heart', 82, 82, 44, { ink: hues.red.line, fill: hues.red.line }),
  ),
  'my/my03.png': spot('doctor', 'blue'),
  'my/my04.png': spot('clock', 'green'),
  'my/my05.png': spot('bell', 'amber'),
  'my/my06.png': spot('book', 'blue'),
  'my/bbs01.png': spot('report', 'blue'),
  'my/bbs02.png': spot('help', 'amber'),
  'my/bbs03.png': spot('chat', 'green'),
  'my/bbs04.png': spot('heart', 'red'),
  'my/bbs05.png': spot('star', 'amber'),

  'image/glu1.png': lit('drop'),
  'image/glu0.png': dim('drop'),
  'image/msg1.png': lit('chat'),
  'image/msg0.png': dim('chat'),
  'image/shopcar1.png': lit('cart'),
  'image/shopcar0.png': dim('cart'),
  'image/group.png': spot('team', 'green'),
  'image/customGroup.png': spot('team', 'blue'),
  'image/patient-work.png': spot('calendar', 'green'),
  'image/20.png': spot('warning', 'red'),
  'image/21.png': spot('chat', 'blue'),
  'image/18.png': spot('drop', 'red'),
  'image/1.png': spot('meter', 'grey'),
  'image/2.png': spot('meter', 'green'),
  'image/person.png': spot('user', 'grey'),

  'image/patient_default_photo.png': silhouette('#D3ECCE', '#86C47B'),
  'user/patientDefaultHead.png': silhouette('#D3ECCE', '#86C47B'),
  'user/user.png': silhouette('#E9E7E1', '#BDB9AF'),
  'user/user_info_nan.png': silhouette('#D5E6F6', '#7DAEDB'),
  'user/user_info_nv.png': silhouette('#FBDAD8', '#EFA09B'),
  'shop/mall-icon-header.png': silhouette('#E9E7E1', '#BDB9AF'),

  'doctor/doctor_patient_detail_attention.png': mark('star', white),
  'doctor/doctor_patient_detail_attentioned.png': mark('star', gold, { fill: gold }),
  'doctor/doctor_patient_detail_glucose_scheme.png': spot('target', 'green'),
  'doctor/doctor_patient_detail_leave_message.png': spot('chat', 'blue'),
  'doctor/doctor_patient_detail_call_phone.png': button('phone', theme, { size: 96 }),
  'doctor/fold_up.png': mark('arrow-up', grey),
  'doctor/fold_down.png': mark('arrow-down', grey),
  'doctor/nav_glucose.png': spot('drop', 'red'),
  'doctor/nav_bloodpressure.png': spot('pressure', 'blue'),
  'doctor/nav_ppscale.png': spot('weight', 'green'),
  'doctor/nav_foot_press.png': spot('foot', 'amber'),
  'doctor/nav_vexapump.png': spot('pump', 'blue'),
  'doctor/nav_diet.png': spot('food', 'amber'),
  'doctor/nav_sport.png': spot('sport', 'green'),
  'doctor/buyprocess_buy.png': step('bag', false),
  'doctor/buyprocess_buy_success.png': step('bag', true),
  'doctor/buyprocess_bind.png': step('link', false),
  'doctor/buyprocess_bind_success.png': step('link', true),

  'doctor/withdraw/withdraw_progress_success.png': progress('check', theme),
  'doctor/withdraw/withdraw_progress_fail.png': progress('close', red),
  'doctor/withdraw/withdraw_progress_waiting.png': progress('more', line),
  'doctor/withdraw/withdraw_icon_money.png': button('yuan', amber),
  'doctor/withdraw/workload_icon.png': spot('chart', 'green'),
  'withdraw/group_head_default.png': svg(
    240,
    240,
    box(0, 0, 240, 240, 0, '#D5E6F6') + glyph('team', 48, 44, 148, { ink: hues.blue.line, weight: 1.6 }),
  ),
  'withdraw/group_workload.png': spot('chart', 'green'),
  'withdraw/group_member_income.png': spot('wallet', 'blue'),
  'withdraw/group_manger_income.png': spot('wallet', 'amber'),

  'login/login_weixin.png': button('bubbles', theme),

  'index/index_glucose_statistics_message.png': spot('chat', 'green'),
  'index/index_patient_message.png': spot('bell', 'amber'),

  'sign/lantern.png': lantern('#E8483B', '#C77700', '#F9A79F'),
  'sign/lantern_no_sign.png': lantern('#DAD7CF', '#BDB9AF', '#F0EEE9'),
  'sign/ok.png': button('check', theme, { size: 48, weight: 3 }),
  'sign/close.png': closeMark,
  'activity/close.png': closeMark,
  'activity/counselor-free-order/free_selected.png': button('check', theme, { size: 72, weight: 2.4 }),
  'activity/counselor-free-order/free_un_selected.png': svg(
    72,
    72,
    disc(36, 36, 33, white, `stroke="${line}" stroke-width="4"`),
  ),

  'shop/zhekou.png': label('折扣', red, 108),
  'shop/buying.png': svg(72, 72, glyph('bolt', 0, 0, 72, { ink: red, fill: red, weight: 1.2 })),
  'shop/exchangeGoods.png': spot('swap', 'blue'),
  'shop/refund.png': spot('yuan', 'amber'),
  'shop/returnGoods.png': spot('undo', 'green'),
  'shop/shop_ali_pay.png': button('wallet', blue),
  'shop/shop_weixin_pay.png': button('bubbles', theme),
  'shop/shop_weixin_friends_pay.png': button('team', theme),
  'shop/shop_balance_pay.png': button('yuan', amber),
  'shop/shop_public_pay.png': button('bank', '#6B7FA8'),
  'shop/shop_pay_success_order.png': spot('report', 'green'),
  'shop/shop_pay_success_arrival_message.png': spot('truck', 'blue'),
  'shop/shop_pay_success_service_message.png': spot('headset', 'amber'),

  'main/coupon.png': spot('coupon', 'red'),
  'main/exchange.png': spot('gift', 'green'),
  'main/snapup.png': spot('bolt', 'amber'),
  'main/packages.png': spot('box', 'blue'),
  'main/group.png': spot('team', 'green'),

  'share/share_weixin.png': button('bubbles', theme),
  'share/share_weixin_circle.png': button('picture', theme),
  'share/share_weixin_favorite.png': button('star', amber),
  'share/share_community.png': button('flower', '#E9767C'),
  'share/share_quorvel.png': button('sail', theme, { solid: true, weight: 1 }),
  'share/share_quorvel_group.png': button('team', deep),
  'share/share_copy_url.png': button('link', '#6B7FA8'),
  'share/share_consulting_room.png': button('doctor', blue),
  'share/share_sms.png': button('chat', amber),
  'share/share_alipay.png': button('wallet', blue),
  'share/share_dingding.png': button('send', blue),
  'share/share_douyin.png': button('note', '#33383A'),
  'share/share_qq.png': button('chat', '#5AA3DC'),
  'share/share_qq_qzone.png': button('home', '#E0A100'),
  'share/share_tim.png': button('user', '#5AA3DC'),
  'share/share_toutiao.png': button('list', red),
  'share/share_weibo.png': button('megaphone', '#E5703A'),

  'vexapump/vexapump_bluetooth.png': button('bluetooth', blue, { size: 96 }),
}
