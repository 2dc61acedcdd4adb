/**
 * Campaigns of the shop whose products and dates are part of the build. The first and last second of a time belong to it.
 */

/** The device of the campaign is sold without points, coupons and discounts while it is on. */
export const newDeviceProductConfig = {
  ActivityProductId: 103,
  /** The same device as an ordinary product. */
  NormalProductId: 104,
  IsNewDeviceActivity: true,
} as const

/** What the page of a product shows during campaigns. */
export const detailCampaignSettings = {
  /** Test strips: a count-down to the campaign, then a picture that leads to their flash sale. */
  anniversary: {
    promotionOf: new Map([
      [74, 238],
      [75, 239],
    ]),
    countDown: { from: '2022-07-01 00:00:00', to: '2022-07-06 00:00:00' },
    picture: { from: '2022-07-06 00:00:00', to: '2022-08-01 00:00:00' },
  },
  /** Which test strips fit a meter. */
  stripsOf: new Map([
    [103, 74],
    [104, 74],
    [41, 75],
  ]),
  /** Flash sales with another price for each of two or more pieces: one for the first variant, and one for all others. */
  pairPrices: new Map([
    [428, { first: 124.5, other: 134.5 }],
    [430, { first: 124.5, other: 134.5 }],
    [448, { first: 129, other: 139 }],
    [454, { first: 129, other: 139 }],
  ]),
  /** The values of that first variant. */
  firstPairVariant: '163',
} as const
