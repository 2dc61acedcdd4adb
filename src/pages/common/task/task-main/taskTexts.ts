/** What 禾点 can pay of a product; its text has the amount after the first "：". */
export const mostPoints = (promoLanguage: string): string => `最多抵扣：${promoLanguage.split('：')[1] ?? ''}`
