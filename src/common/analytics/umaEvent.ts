/** A named user action. */
export interface UmaEvent {
  /** How Umeng and TalkingData know it; an id that begins with "u_" is never sent. */
  readonly id: string
  /** How Baidu knows it. */
  readonly baiduId?: string
  /** What it means; never sent. */
  readonly name: string
  readonly label?: string
}

export type EventParameters = Readonly<Record<string, string | number | undefined>>
