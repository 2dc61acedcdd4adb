const env = import.meta.env

/**
 * The settings of the environment that the build selects: Vite's mode names it (`production`, `test`,
 * `xDevelopment05` …) and `.env.<environment>` holds its addresses. Nothing changes them at run time.
 */
export const envConfig = {
  /** Only the shipped build uploads errors and analytics; every other environment counts as development. */
  environment: env.MODE === 'production' ? 'production' : 'development',
  assetsPath: '/static',

  chatServerUrl: env.VITE_CHAT_SERVER_URL,
  quorvelApiUrl: env.VITE_QUORVEL_API_URL,
  quorvelApiUrlNew: env.VITE_QUORVEL_API_URL_NEW,
  quorvelApi_v2_Url: env.VITE_QUORVEL_API_URL_NEW,
  websiteUrl: env.VITE_WEBSITE_URL,
  shopApiUrl: env.VITE_SHOP_API_URL,
  shopBaseUrl: env.VITE_SHOP_BASE_URL,
  storeUrl: env.VITE_STORE_URL,
  websocketUrl: env.VITE_WEBSOCKET_URL,
  activityImageUrl: env.VITE_ACTIVITY_IMAGE_URL,

  errorReportUrl: env.VITE_ERROR_REPORT_URL,
  errorReportKey: env.VITE_ERROR_REPORT_KEY,
  staticFilesUrl: env.VITE_STATIC_FILES_URL,
  pictureHostUrl: env.VITE_PICTURE_HOST_URL,
  serviceStatementUrl: env.VITE_SERVICE_STATEMENT_URL,
  privacyStatementUrl: env.VITE_PRIVACY_STATEMENT_URL,
  reportShareUrl: env.VITE_REPORT_SHARE_URL,
  communityShareUrl: env.VITE_COMMUNITY_SHARE_URL,
  liveShareUrl: env.VITE_LIVE_SHARE_URL,
  liveSource: env.VITE_LIVE_SOURCE,
  giftHeaderUrl: env.VITE_GIFT_HEADER_URL,
  serviceWeChat: env.VITE_SERVICE_WECHAT,
  editorsMailbox: env.VITE_EDITORS_MAILBOX,
  miniProgramId: env.VITE_MINI_PROGRAM_ID,
  followArticleUrl: env.VITE_FOLLOW_ARTICLE_URL,
  /** Who gets corporate bank transfers. */
  corporatePayee: env.VITE_CORPORATE_PAYEE,
  corporateBank: env.VITE_CORPORATE_BANK,
  corporateAccount: env.VITE_CORPORATE_ACCOUNT,
  JsApiPayPage: env.VITE_SHOP_PAY_PAGE_URL,
  meterWebsiteUrl: env.VITE_METER_WEBSITE_URL,
  appWebsiteUrl: env.VITE_APP_WEBSITE_URL,
  webClientUrl: env.VITE_WEB_CLIENT_URL,
  footPressureServer: env.VITE_FOOT_PRESSURE_URL,
  footPressureAdvertUrl: env.VITE_FOOT_PRESSURE_ADVERT_URL,
  pressureMeterUse1Url: env.VITE_PRESSURE_METER_USE_1_URL,
  pressureMeterUse2Url: env.VITE_PRESSURE_METER_USE_2_URL,
  hotline: env.VITE_HOTLINE,
  bmiArticleUrl: env.VITE_BMI_ARTICLE_URL,
  guestToken: env.VITE_GUEST_TOKEN,
  signatureSalt: env.VITE_SIGNATURE_SALT,
} as const
