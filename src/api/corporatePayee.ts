import { envConfig } from '@/common/envConfig'

/** Who gets corporate bank transfers, as the buyer's bank wants to know it. */
export const corporatePayee = {
  name: envConfig.corporatePayee,
  bank: envConfig.corporateBank,
  account: envConfig.corporateAccount,
} as const

/** For the clipboard: two lines that a transfer form takes. */
export const corporatePayeeText = `名        称：\t${corporatePayee.name}\n开户行及账号：\t${corporatePayee.bank} ${corporatePayee.account}`
