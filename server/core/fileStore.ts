import { refusalCode, refuse } from './refuse'

const kinds = {
  png: { type: 'image/png', starts: /^\x89PNG/ },
  jpg: { type: 'image/jpeg', starts: /^\xff\xd8\xff/ },
  webp: { type: 'image/webp', starts: /^RIFF.{4}WEBP/s },
  mp3: { type: 'audio/mpeg', starts: /^(ID3|\xff[\xe2-\xff])/ },
}

type FileKind = keyof typeof kinds

const pictureKinds: readonly FileKind[] = ['png', 'jpg', 'webp']
const largestFile = 10_485_760

/** The files that users have uploaded. They are kept in memory and served under /local/files/uploads/. */
export class FileStore {
  private readonly kept = new Map<string, { bytes: Uint8Array<ArrayBuffer>; type: string }>()

  /**
   * Keeps a file and gives its address. `content` is the file's bytes or its Base64 text, with or without the head of a
   * data URL. A file that is too large or of another kind than allowed is refused, whatever it is named.
   */
  keep(content: Uint8Array<ArrayBuffer> | string, allowed: readonly FileKind[] = pictureKinds): string {
    const bytes = typeof content === 'string' ? fromBase64(content) : content
    if (bytes.length > largestFile) refuse(refusalCode.refused, '文件不能超过10MB')
    const head = String.fromCharCode(...bytes.subarray(0, 12))
    const kind =
      allowed.find((name) => kinds[name].starts.test(head)) ?? refuse(refusalCode.refused, '不支持的文件格式')
    const name = `${this.kept.size + 1}.${kind}`
    this.kept.set(name, { bytes, type: kinds[kind].type })
    return `/local/files/uploads/${name}`
  }

  read(name: string): { bytes: Uint8Array<ArrayBuffer>; type: string } | undefined {
    return this.kept.get(name)
  }
}

function fromBase64(text: string): Uint8Array<ArrayBuffer> {
  return new Uint8Array(Buffer.from(text.replace(/^data:[^,]*,/, ''), 'base64'))
}

/**
 * Completes the addresses of files in an answer. The sample data hold only their paths, but the real servers write whole
 * addresses, and a phone needs the address under which it knows this computer.
 */
export function withOrigin(json: string, requestUrl: string): string {
  return json.replace(/"(?=\/local\/(files|live)\/)/g, `"${new URL(requestUrl).origin}`)
}
