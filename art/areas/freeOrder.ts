/*
 * Draws the home banner, the activity's banner and four steps for buying a meter. The banner comes
 * from the home file, which takes the picture as finished markup already placed in the banner's
 * coordinates. The steps go from scanning a code, through buying and choosing a coupon, to a
 * reading sent from meter to phone. The finger is placed apart from the phone's contents and has
 * to move with them: in step three the taken coupon's mark lies at 210 + 156 = 366 and -20 + 60 +
 * 46 = 86, and the finger stands at 372, 96.
 */
import { at, box, colour, disc, glyph, path, stroke, svg, turned, type Pictures } from '../draw.ts'
import { camera, press, scene } from '../hands.ts'
import { bust } from '../people.ts'
import { meter, phone, waves } from '../props.ts'
import { glucoseMeter } from '../samples/devices.ts'
import { banner } from './home.ts'

const { white, ink, theme, deep, leaf, tint } = colour
const price = '#C4331F'

/**
 * Used at two sizes, each with an x that centres it on a width of 220: 30 + 160 + 30 on the card
 * and 36 + 148 + 36 in the camera.
 */
const code = (x: number, y: number, size: number) => glyph('qr-code', x, y, size, { ink, weight: 1.7 })

/** A phone with something on it; 220 wide and 420 high. */
const shop = (body: string) => box(0, 0, 220, 420, 34, ink) + box(12, 12, 196, 396, 24, white) + body
/**
 * The pale stroke stands for the button's words. It runs from 84 to 136, centred on 110 like the
 * button and the phone, and y + 22 is half the button's height.
 */
const buyButton = (y: number) => box(36, y, 148, 44, 22, price) + stroke(`M84 ${y + 22}h52`, white, 8)

/** A coupon, 168 by 92, taken or not. */
const coupon = (y: number, isTaken: boolean) =>
  path(
    `M26 ${y}H194V${y + 34}a12 12 0 0 0 0 24V${y + 92}H26V${y + 58}a12 12 0 0 0 0-24z`,
    isTaken ? '#FBDAD8' : '#EFEDE7',
  )
  + glyph('yuan', 40, y + 18, 56, { ink: isTaken ? price : colour.grey, weight: 2.2 })
  + (isTaken
    ? disc(156, y + 46, 20, price) + glyph('check', 142, y + 32, 28, { ink: white, weight: 3 })
    : disc(156, y + 46, 18, white, `stroke="${colour.line}" stroke-width="4"`))

/** The free orders and coupons for a meter that counselors give to patients, and how the meter is bought. */
export const remote: Pictures = {
  'app/img/home/banner_free_order.png': banner({
    ground: '#FDF3DC',
    wave: '#F5D599',
    accent: '#8F5500',
    title: '送患者一次免单机会',
    below: '血糖仪免费带回家',
    call: '去选患者',
    picture: at(760, 20, 0.64, glucoseMeter()),
  }),
  'app/img/activity/free_order/banner.png': svg(
    750,
    420,
    disc(560, 230, 180, '#3F8A35')
      + at(430, 180, 1, bust({ hair: 'bob', coat: true, top: '#7DAEDB' }))
      + at(556, 96, 0.78, glucoseMeter())
      + glyph('gift', 470, 60, 96, { ink: '#FFD573', weight: 1.7 }),
  ),
  'app/img/activity/free_order/buy_help_01.jpg': scene(
    at(
      90,
      60,
      1,
      path('M10 250h200l16 34H-6z', colour.line)
        + box(0, 0, 220, 256, 16, white, `stroke="${colour.line}" stroke-width="4"`)
        + box(0, 0, 220, 44, 16, theme)
        + box(0, 24, 220, 20, 0, theme)
        + code(30, 66, 160),
    )
      + stroke('M350 190h60M384 164l28 26-28 26', deep, 12)
      + at(450, 26, 0.84, camera(code(36, 124, 148))),
  ),
  'app/img/activity/free_order/buy_help_02.jpg': scene(
    at(
      210,
      -20,
      1,
      shop(
        box(28, 40, 164, 190, 16, tint)
          + at(30, 52, 0.4, glucoseMeter())
          + stroke('M36 256h110M36 286h70', leaf, 12)
          + buyButton(322),
      ),
    ) + at(330, 332, 0.9, press()),
  ),
  'app/img/activity/free_order/buy_help_03.jpg': scene(
    at(210, -20, 1, shop(coupon(60, true) + coupon(174, false) + buyButton(322))) + at(372, 96, 0.9, press()),
  ),
  'app/img/activity/free_order/buy_help_04.jpg': scene(
    at(90, 44, 0.78, meter({ value: '6.2', below: 'mmol/L' }))
      + turned(90, 345, 200, waves(290, 145, 110))
      + at(430, 30, 0.82, phone('6.2')),
  ),
}
