/**
 * Campaigns of the shop whose products and dates are part of the build. A period includes its first and its last second.
 */

/** While `IsNewDeviceActivity` is true, the campaign's device is sold without points, coupons and discounts. */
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
  /** Flash sales with another price a piece from two pieces on: `first` for one variant, `other` for all others. */
  pairPrices: new Map([
    [428, { first: 124.5, other: 134.5 }],
    [430, { first: 124.5, other: 134.5 }],
    [448, { first: 129, other: 139 }],
    [454, { first: 129, other: 139 }],
  ]),
  /** The value id of the variant that costs `first`. */
  firstPairVariant: '163',
} as const
