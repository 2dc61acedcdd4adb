import { figures, isYes, numbers, rowOf, rowsOf, texts } from './answers'

/** 禾点 that are about to expire. */
export interface UserScoreExpire {
  Integral: number
  Show: boolean
  Title: string
  /** The rest of a sentence that begins with `Integral`. */
  RuleContent: string
}

/** One row of the points' ledger. */
export interface IntegralRecordItem {
  ActionName: string
  /** "yyyy-MM-dd hh:mm:ss" */
  OperTime: string
  /** Above 0 earned, else spent. */
  OperScore: number
}

/** One way to earn points. */
export interface IntegralActivity {
  ActionName: string
  RewardScore: number
  /** The most points that it can bring in a day. */
  UpperLimit: number
}

/** The balance. Undefined if the server has left it out: the user must not read that as 0. */
export const readScore = (answer: unknown): { Score: number | undefined } => figures(rowOf(answer), 'Score')

/** Null when nothing expires. */
export function readExpiry(answer: unknown): UserScoreExpire | null {
  if (!answer) return null
  const row = rowOf(answer)
  return { ...numbers(row, 'Integral'), ...texts(row, 'Title', 'RuleContent'), Show: isYes(row.Show) }
}

export const readPointsLog = (answer: unknown): IntegralRecordItem[] =>
  rowsOf(answer).map((row) => ({ ...texts(row, 'ActionName', 'OperTime'), ...numbers(row, 'OperScore') }))

export const readPointsWays = (answer: unknown): IntegralActivity[] =>
  rowsOf(answer).map((row) => ({ ...texts(row, 'ActionName'), ...numbers(row, 'RewardScore', 'UpperLimit') }))
