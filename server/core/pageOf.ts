/** One page of rows; the first is 1. In a GET the numbers are texts. */
export const pageOf = <Row>(rows: readonly Row[], page: number | string, size: number | string): Row[] =>
  rows.slice((Number(page) - 1) * Number(size), Number(page) * Number(size))
