import { idOf, innerRowsOf, isRow, isYes, numberOf, type Row, textOf, withTexts } from './answers'

/** One comment, as a room's list and its socket give it. */
export interface LiveComment {
  HeadImage: string
  UserName: string
  /** The text as its writer has typed it. It may contain anything. */
  Comment: string
  /** "yyyy-MM-dd hh:mm:ss" */
  CommentTime: string
  UserId: number | string
}

/** What the clients of a live room send. */
interface ClientFrames {
  /** Sent at once after every connection. Viewers name their `Source`, the broadcaster's page its `UserType`. */
  Login: { LiveId: number | string; UserId: number | string; Version: string; Source?: string; UserType?: string }
  /** Only the broadcaster sends it. */
  Heart: { LiveId: number | string }
  Comment: { LiveId: number | string; Comment: string }
  /** The viewer leaves. */
  Disconnect: { LiveId: number | string }
}

/** What the server sends. */
export type ServerFrame =
  | { type: 'Comment'; comments: LiveComment[] }
  | { type: 'LiveUserCount'; count: number }
  /** Whether this user may no longer comment. */
  | { type: 'BanUser'; isBanned: boolean }
  /** The answer to a frame of the client's; `reason` tells the user why it was refused. */
  | { type: 'Reply'; to: string; isDone: boolean; reason: string }
  /** The broadcast has ended. */
  | { type: 'CloseStream' }

/** Clients put this character before and after each frame; the server does not. */
const mark = '\u00a4'

export const writeFrame = <Type extends keyof ClientFrames>(Type: Type, Data: ClientFrames[Type]): string =>
  withMarks(JSON.stringify({ Type, Data }))

export const withMarks = (frame: string): string => mark + frame + mark

/** undefined for a kind of frame that the app does not know. */
export function readFrame(text: string): ServerFrame | undefined {
  const { Type, Data } = rowIn(text)
  const data = isRow(Data) ? Data : {}
  switch (Type) {
    case 'Comment':
      return { type: Type, comments: innerRowsOf([Data].flat()).map(readComment) }
    case 'LiveUserCount':
      return { type: Type, count: numberOf(data.Count) ?? 0 }
    case 'BanUser':
      return { type: Type, isBanned: isYes(data.IsBan) }
    case 'Reply':
      return { type: Type, to: textOf(data.RequestType), isDone: isYes(data.Status), reason: textOf(data.Msg) }
    case 'CloseStream':
      return { type: Type }
    default:
      return undefined
  }
}

export function readComment(row: Row): LiveComment {
  const comment = withTexts(row, 'HeadImage', 'UserName', 'Comment', 'CommentTime')
  return { ...comment, UserId: idOf(row.UserId), Comment: asTyped(comment.Comment) }
}

const characters: Readonly<Record<string, string>> = {
  '&amp;': '&',
  '&lt;': '<',
  '&gt;': '>',
  '&nbsp;': '\u00a0',
  '&#39;': "'",
  '&quot;': '"',
}

/** The server may write "<" as "&lt;". This is undone once, and the result is plain text, never markup. */
const asTyped = (comment: string): string =>
  comment.replace(/&(?:amp|lt|gt|nbsp|#39|quot);/g, (mark) => characters[mark] ?? mark).replaceAll('\r\n', '\n')

function rowIn(text: string): Row {
  try {
    const frame: unknown = JSON.parse(text)
    return isRow(frame) ? frame : {}
  } catch {
    return {}
  }
}
