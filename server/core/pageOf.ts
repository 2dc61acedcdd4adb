/** One page of rows, counted from 1. Texts are allowed, since the parameters of a GET are texts. */
export const pageOf = <Row>(rows: readonly Row[], page: number | string, size: number | string): Row[] =>
  rows.slice((Number(page) - 1) * Number(size), Number(page) * Number(size))
