/*
 * Draws the app's own pictures, such as logos, cards, buttons and banners, and collects them in
 * two maps from file path to picture: `scenes` for the app's files and `hosted` for those of the
 * picture host. Entries are put together from strings of SVG, where whatever is added later covers
 * what came before. Small helpers above and below the maps hold the parts that several entries
 * share. Both maps are filled while the module loads, so a change to a shared helper shows in each
 * entry that uses it.
 */
import {
  at,
  box,
  coin,
  colour,
  disc,
  frames,
  glyph,
  hues,
  path,
  spot,
  stroke,
  svg,
  swing,
  text,
  turned,
  type GlyphName,
  type Pictures,
} from './draw.ts'
import { camera, scene } from './hands.ts'
import { bust, type Looks } from './people.ts'
import { meter, meterCase, pen, phone } from './props.ts'

const { theme, deep, leaf, tint, white, amber, red, ink, line, ground } = colour

/** The little sail, on a field of 512: its main sail is half a drop. */
const boat =
  path('M268 92C292 128 396 236 396 306c0 12-2 22-6 32H268z', white)
  + path('M244 152C232 196 160 250 132 338H244z', white, 'opacity="0.72"')
  + path('M112 366H400c-10 42-46 60-96 60H208c-50 0-86-18-96-60z', white)

/**
 * One wave across the whole width: with `y` at 286 it rises to 266 in the left half and sinks to
 * 306 in the right, because T mirrors the first control point. The fill goes 400 further down,
 * past the lower edge of the picture.
 */
const grass = (width: number, y: number) =>
  path(`M0 ${y}Q${width / 4} ${y - 40} ${width / 2} ${y}T${width} ${y}V${y + 400}H0z`, leaf)

/** A counselor's certificate: still to be sent, in review, approved or refused. */
const application = (icon: GlyphName, fill: string) =>
  svg(
    240,
    240,
    disc(120, 120, 108, ground)
      + glyph('badge', 44, 40, 152, { ink: colour.text, weight: 1.3, fill: white })
      + disc(172, 172, 44, white)
      + disc(172, 172, 37, fill)
      + glyph(icon, 148, 148, 48, { ink: white, weight: 2.4 }),
  )

/**
 * The icon measures 120 and starts at 90, which puts its middle on 150, the centre of both discs.
 * The halo has to come first, or it would cover the rest.
 */
const result = (icon: GlyphName, fill: string, halo: string) =>
  svg(
    300,
    300,
    disc(150, 150, 140, halo) + disc(150, 150, 96, fill) + glyph(icon, 90, 90, 120, { ink: white, weight: 2.4 }),
  )

/** The card on which the screen writes the points of today's sign-in. */
const signCard = (title: string, band: string, trim: string, more: string) =>
  svg(
    620,
    760,
    box(0, 90, 620, 670, 40, white)
      + path('M0 130a40 40 0 0 1 40-40H580a40 40 0 0 1 40 40V226Q310 290 0 226z', band)
      + box(130, 60, 18, 70, 9, trim)
      + box(472, 60, 18, 70, 9, trim)
      + more
      + text(310, 192, title, { size: 58, fill: white, weight: 'bold' }),
  )

/**
 * `x` is the middle of the lantern, and every part is placed from it, so one call makes a whole
 * lantern. The ribs follow the ellipse in the string so that they lie on the red; the last stroke,
 * from 126 to 152, hangs below it.
 */
const lanternCord = (x: number) =>
  stroke(`M${x} 0V60`, amber, 5)
  + `<ellipse cx="${x}" cy="92" rx="44" ry="34" fill="#E8483B"/>`
  + stroke(`M${x} 60v64M${x - 18} 64c-8 18-8 38 0 56M${x + 18} 64c8 18 8 38 0 56M${x} 126v26`, amber, 4)

/**
 * The upper coin is added last and so lies over the lower two wherever they overlap.
 */
const coins = coin(76, 160, 56) + coin(164, 160, 56) + coin(120, 92, 72)

/**
 * The dial is symmetrical about x = 375: the outer marks start at 296 and 454, each 79 away. The
 * white case ends at 310, ten below the picture, so it seems to go on beyond the edge. The hub
 * comes after the needle and hides its lower end.
 */
const scaleRuler = svg(
  750,
  300,
  box(0, 0, 750, 300, 0, tint)
    + box(195, 60, 360, 250, 48, white)
    + path('M275 170a100 92 0 0 1 200 0z', tint)
    + stroke('M375 170L404 112', deep, 9)
    + disc(375, 170, 12, deep)
    + stroke('M296 150l14 6M318 112l12 12M375 92v16M432 112l-12 12M454 150l-14 6', deep, 5),
)

/**
 * Has rounded corners of its own, unlike the ground in `logo`, which fills the square to its
 * edges.
 */
const appIcon = box(0, 0, 512, 512, 112, theme) + boat

/**
 * The entries are evaluated at once, from top to bottom. The function declarations further down
 * can be called here because they are hoisted; constants such as `boat`, `grass` and `application`
 * are not ready before their own line has run and must stay above.
 */
export const scenes: Pictures = {
  'logo.png': svg(512, 512, appIcon),
  'icon.png': svg(64, 64, at(0, 0, 0.125, appIcon)), // a browser decodes it before the first screen, so it is small
  'logo/logo.jpg': logo(512),

  'my/device.png': svg(300, 400, at(48, 10, 0.85, meter({ value: '6.2', below: 'mmol/L' }))),
  'image/device_013.png': svg(300, 400, at(48, 10, 0.85, meter({ value: 'on' }))),
  'my/binddeivce.jpg': scene(
    at(90, 26, 0.86, back())
      + stroke('M420 200H330M358 172l-30 28 30 28', deep, 12)
      + at(450, 26, 0.84, camera(at(50, 138, 1, meterCode()))),
  ),
  'my/group.png': svg(
    480,
    360,
    `<ellipse cx="240" cy="322" rx="170" ry="16" fill="#EAE8E2"/>`
      + turned(-8, 190, 190, box(110, 60, 180, 240, 20, '#EAE8E2'))
      + box(150, 50, 190, 256, 20, white, `stroke="${line}" stroke-width="5"`)
      + box(200, 34, 90, 32, 12, theme)
      + [110, 160, 210]
        .map(
          (y) => disc(184, y, 11, 'none', `stroke="${leaf}" stroke-width="5"`) + stroke(`M212 ${y}h92`, '#DDD9CF', 8),
        )
        .join('')
      + at(330, 190, 0.42, pen()),
  ),
  'withdraw/group_apply.png': svg(
    750,
    360,
    box(0, 0, 750, 360, 0, tint)
      + grass(750, 286)
      + colleague(190, 0.95, { hair: 'bob', top: '#7DAEDB' })
      + colleague(560, 0.95, { hair: 'bun', top: '#EFA09B' })
      + colleague(375, 1.2, { hair: 'parted', glasses: true }),
  ),
  'service/services.png': svg(
    750,
    300,
    box(0, 0, 750, 300, 32, tint)
      + disc(640, 60, 150, leaf, 'opacity="0.5"')
      + at(478, 18, 1.175, bust({ hair: 'bob', coat: true }))
      + text(48, 130, '专业咨询师在线', { size: 52, weight: 'bold', anchor: 'start', fill: deep })
      + text(48, 196, '控糖路上，随时有人陪您', { size: 32, anchor: 'start', fill: colour.text }),
  ),
  'chat/manage.jpg': managementCard(),

  'login/regist_counselor_state_00.png': application('edit', colour.blue),
  'login/regist_counselor_state_01.png': application('clock', amber),
  'login/regist_counselor_state_02.png': application('check', theme),
  'login/regist_counselor_state_03.png': application('close', red),

  'index/index_list_question_default.png': svg(
    360,
    270,
    box(0, 0, 360, 270, 0, tint)
      + disc(180, 135, 92, leaf, 'opacity="0.6"')
      + glyph('bubble', 95, 48, 170, { ink: deep, weight: 1.3, fill: white })
      + text(180, 148, '?', { size: 76, fill: deep, weight: 'bold' }),
  ),

  'sign/sign_success_bg.png': signCard('签到成功', deep, theme, ''),
  'sign/sign_success_bg_national_day.png': signCard('国庆快乐', '#D8382C', amber, lanternCord(60) + lanternCord(560)),
  'sign/hedian.png': svg(240, 240, coins),
  'sign/hedian_tradional_day.png': svg(
    240,
    240,
    box(46, 20, 148, 200, 18, '#D8382C')
      + path('M46 38a18 18 0 0 1 18-18H176a18 18 0 0 1 18 18V84Q120 128 46 84z', '#E95648')
      + coin(120, 112, 40),
  ),
  'sign/sign_success_look_hedian.gif': frames(16, (moment) =>
    svg(
      400,
      104,
      box(8 - 6 * swing(moment), 8 - 5 * swing(moment), 384 + 12 * swing(moment), 88 + 10 * swing(moment), 52, deep)
        + text(200, 67, '查看我的禾点', { size: 40, fill: white, weight: 'bold' }),
    ),
  ),

  'shop/shop_pay_success.png': result('check', theme, tint),
  'shop/shop_pay_cancel.png': result('close', '#A9A59A', '#EFEDE7'),

  'ppscale/weight_scale.png': scaleRuler,
  'vexapump/vexapump_scan.png': svg(
    420,
    420,
    disc(210, 210, 206, '#EEF5FC')
      + disc(210, 210, 150, hues.blue.tint)
      + disc(210, 210, 96, white)
      + glyph('pump', 150, 150, 120, { ink: hues.blue.line, weight: 1.5 })
      + disc(356, 208, 16, theme)
      + disc(116, 92, 11, theme)
      + disc(150, 346, 13, theme),
  ),
}

/** The picture host's files, by their paths there. */
export const hosted: Pictures = {
  'miniprogram/static/logo.jpg': logo(256),
  'app/img/chat/manage.jpg': managementCard(),
  'app/img/login/counselor_certificate01.jpg': certificate('执业证书', '医师执业证书样例'),
  'app/img/login/counselor_certificate02.jpg': certificate('工作证', '内分泌科　护士'),
  'app/img/login/counselor_certificate03.jpg': certificate('工作证', '内分泌科　主治医师'),
  'app/img/glucose_talent/glucose_talent.gif': frames(16, (moment) =>
    svg(
      480,
      144,
      box(4, 20, 472, 112, 56, '#FFE9BD')
        + box(10, 26, 460, 100, 50, amber)
        + turned(8 * Math.sin(moment * 2 * Math.PI), 78, 76, glyph('gift', 38, 32, 80, { ink: white, weight: 1.8 }))
        + text(286, 92, '控糖达人领奖励', { size: 44, fill: '#4A2E00', weight: 'bold' }),
    ),
  ),
  'app/img/gift/header.png': svg(
    600,
    210,
    path('M0 60a44 44 0 0 1 44-44H556a44 44 0 0 1 44 44V210H0z', '#D8432E')
      + disc(560, 130, 70, '#E95648', 'opacity="0.7"')
      + glyph('gift', 64, 60, 100, { ink: '#FFD573', weight: 1.6 })
      + text(346, 134, '新人大礼包', { size: 68, fill: white, weight: 'bold' }),
  ),
  'app/img/shop/notice.png': spot('megaphone', 'amber'),
  'app/img/shop/introduce_direct.png': spot('direct', 'blue'),
  'app/img/shop/introduce_genuine.png': spot('shield', 'green'),
  'app/img/shop/introduce_after_sale.png': spot('headset', 'amber'),
  'app/img/shop/popup_rush_header.png': svg(
    600,
    210,
    path('M0 60a44 44 0 0 1 44-44H556a44 44 0 0 1 44 44V210H0z', '#E8483B')
      + disc(80, 100, 80, '#F0685C', 'opacity="0.6"')
      + disc(560, 130, 70, '#F0685C', 'opacity="0.6"')
      + glyph('bolt', 76, 62, 96, { ink: '#FFD573', fill: '#FFD573', weight: 1 })
      + text(336, 134, '限时抢购', { size: 76, fill: white, weight: 'bold' }),
  ),
  'app/img/shop/popup_rush_btn.png': svg(
    600,
    150,
    path('M0 0H600V106a44 44 0 0 1-44 44H44A44 44 0 0 1 0 106z', '#E8483B')
      + box(90, 22, 420, 96, 48, '#FFD573')
      + text(300, 85, '查看全部抢购', { size: 42, fill: '#8A1F12', weight: 'bold' }),
  ),
  'app/img/shop/popup_rush_hot.png': svg(
    96,
    54,
    path('M0 16A16 16 0 0 1 16 0H96V28a26 26 0 0 1-26 26H0z', red)
      + text(46, 39, '热卖', { size: 32, fill: white, weight: 'bold' }),
  ),
  'app/img/body_physical/hemoglobin.png': spot('drop', 'red'),
  'app/img/body_physical/albumin.png': spot('lab', 'amber'),
  'app/img/body_physical/delete.png': svg(72, 72, glyph('delete', 4, 4, 64, { ink: colour.grey, weight: 1.9 })),
  'app/img/body_physical/doctor_body_physical.png': spot('lab', 'green'),
}

function logo(size: number) {
  // The boat is drawn on 512 and scaled to fit: a size of 256 gives a factor of 0.5. The ground
  // has square corners, as a JPEG has no transparency to show behind round ones.
  return svg(size, size, at(0, 0, size / 512, box(0, 0, 512, 512, 0, theme) + boat))
}

/** The code on a meter, 120 by 120. */
function meterCode() {
  // Fills an 8 by 8 grid of cells of 15, which makes 120. The formula looks irregular but is
  // fixed, so the pattern is the same each time: it keeps the indexes whose remainder by 5 is 0 or
  // 1. Index 10, for instance, is kept and lands in column 2 of row 1, at 30, 15.
  const dots = Array.from({ length: 64 }, (_, index) => index)
    .filter((index) => (index * index * 7 + index * 3) % 5 < 2)
    .map((index) => box((index % 8) * 15, Math.floor(index / 8) * 15, 15, 15, 0, ink))
    .join('')
  // A ring with a solid middle: 11 + 12 + 11 makes the 34 of the outer square. Its white fill is
  // needed to blot out the dots underneath.
  const corner = (x: number, y: number) =>
    box(x, y, 34, 34, 4, white, `stroke="${ink}" stroke-width="7"`) + box(x + 11, y + 11, 12, 12, 0, ink)
  // The corners must follow the dots to cover them. The fourth corner, at the lower right, keeps
  // its dots, as in a QR code.
  return dots + corner(3, 3) + corner(83, 3) + corner(3, 83)
}

/** The back of a meter with its number and code. */
function back() {
  // The code is 120 wide and starts at 60, so it sits in the middle of the white label, which
  // reaches from 40 to 200. The number has its baseline at 276, between the end of the code at 242
  // and that of the label at 290.
  return (
    meterCase('#E4E2DB')
    + box(40, 100, 160, 190, 14, white)
    + at(60, 122, 1, meterCode())
    + text(120, 276, 'SN 0123456', { size: 20 })
    + stroke('M70 40h100M70 58h100', line, 6)
  )
}

/** Somebody of the care team, standing behind the lower edge. */
function colleague(x: number, size: number, looks: Looks) {
  // `x` is the middle of the person, on a field 240 wide. The 360 is the height of the picture
  // that uses this, so a picture of another height would need another number here. At `x` 375 and
  // size 1.2 the field starts at 231, 72 and ends exactly at the lower edge. `looks` is spread
  // last and may therefore override the coat.
  return at(x - 120 * size, 360 - 240 * size, size, bust({ coat: true, ...looks }))
}

/** The cover of the care report's card in a chat. */
function managementCard() {
  // Both maps call this, so the two files show the same cover. The chart is one line of relative
  // steps from 112, 290 to 328, 224 and stays within the card, which ends at 370; the phone starts
  // to the right of that, at 400.
  return svg(
    600,
    480,
    box(0, 0, 600, 480, 0, tint)
      + box(70, 60, 300, 370, 24, white)
      + text(220, 126, '管理报告', { size: 42, weight: 'bold', fill: deep })
      + stroke('M110 160H330', leaf, 6)
      + stroke('M112 290l56-60 48 34 58-70 54 30', theme, 10)
      + stroke('M110 340H330M110 380H260', '#DDD9CF', 12)
      + at(400, 96, 0.8, phone('6.2', '达标')),
  )
}

function certificate(heading: string, post: string) {
  // The card is drawn over the lower end of the strap, which reaches 84 while the card begins at
  // 70. The shoulders end at 394, exactly where the photo's ground does. The red line at the
  // bottom says that this is a sample picture; it is fixed here, so no heading or post can leave
  // it out.
  return svg(
    480,
    640,
    box(0, 0, 480, 640, 0, ground)
      + box(206, 0, 68, 84, 0, theme)
      + box(50, 70, 380, 520, 28, white, `stroke="${line}" stroke-width="4"`)
      + box(200, 92, 80, 18, 9, line)
      + text(240, 174, heading, { size: 44, weight: 'bold' })
      + box(160, 204, 160, 190, 12, hues.blue.tint)
      + disc(240, 274, 36, '#7DAEDB')
      + path('M172 394c0-46 28-74 68-74s68 28 68 74z', '#7DAEDB')
      + text(240, 450, '姓名：王小帆', { size: 32 })
      + text(240, 500, post, { size: 28, fill: colour.text })
      + text(240, 552, '示例图片', { size: 26, fill: red, weight: 'bold' }),
  )
}
