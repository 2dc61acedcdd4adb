/** An amount of a drug as somebody has typed it: what has its unit, as in "0.5g" or "1片", gets no second one. */
export const withUnit = (amount: string, unit: string): string =>
  /[\p{N}一二两三四五六七八九十-]\s*$/u.test(amount) ? `${amount}${unit}` : amount
