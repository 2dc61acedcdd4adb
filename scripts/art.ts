import { mkdir, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { Mp3Encoder } from '@breezystack/lamejs'
import sharp from 'sharp'
import type { Picture } from '../art/draw'
import { remote, shipped } from '../art/index'
import { notice, sampleRate } from '../art/sound'

/**
 * Draws every picture and the sound of the app from the sources in art/. The results are kept in the repository, so only a
 * change of the drawings needs this. Chinese letters come from the font Noto Sans CJK SC (Debian: fonts-noto-cjk).
 */
export default async function art(): Promise<void> {
  let bytes = 0
  const save = async (file: string, content: Buffer): Promise<void> => {
    await mkdir(dirname(file), { recursive: true })
    await writeFile(file, content)
    bytes += content.length
  }
  for (const [folder, pictures] of [
    ['public/static', shipped],
    ['server/files', remote],
  ] as const) {
    for (const [path, picture] of Object.entries(pictures)) await save(join(folder, path), await draw(picture, path))
  }
  await save('public/static/chat/message.mp3', mp3(notice()))
  console.log(
    `${Object.keys(shipped).length + Object.keys(remote).length} pictures and 1 sound, ${Math.round(bytes / 1024)} kB`,
  )
}

async function draw(picture: Picture, path: string): Promise<Buffer> {
  if (typeof picture !== 'string') {
    const frames = await Promise.all(picture.map((frame) => sharp(Buffer.from(frame)).png().toBuffer()))
    return sharp(frames, { join: { animated: true } })
      .gif({ delay: frames.map(() => 80), loop: 0, dither: 0 })
      .toBuffer()
  }
  const drawn = sharp(Buffer.from(picture))
  return path.endsWith('.jpg')
    ? drawn.flatten({ background: '#fff' }).jpeg({ quality: 82, mozjpeg: true, chromaSubsampling: '4:4:4' }).toBuffer()
    : drawn.png({ palette: true, quality: 95, effort: 10 }).toBuffer()
}

function mp3(samples: Int16Array): Buffer {
  const encoder = new Mp3Encoder(1, sampleRate, 96)
  return Buffer.concat([encoder.encodeBuffer(samples), encoder.flush()].map((part) => Buffer.from(part)))
}
