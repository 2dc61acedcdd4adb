import type { PosterPatient } from '@/api/doctorDay'
import { assetsConfig } from '@/common/assetsConfig'
import { envConfig } from '@/common/envConfig'
import { RequestFailure } from '@/common/failure'
import { formatNumber, noValue } from '@/common/numberFormat'
import { readFile } from '@/platform/files'
import { drawPicture } from '@/platform/media/canvas'
import { canvasToFile } from '@/platform/pictures'
import { pageOrigin } from '@/platform/webPages'
import { doctorDayGround } from './pictures'

/** Shows only the first character, so that nobody is recognised. Spreading the text keeps an emoji whole. */
export const maskedName = (name: string): string => `${[...name][0] ?? ''}**`
export const attainmentText = (sugarRatio?: number): string =>
  `达标率${sugarRatio === undefined ? noValue : `${formatNumber(sugarRatio * 100, 1)}%`}`
export const daysText = (manageDay?: number): string => `入组${manageDay ?? noValue}天`

/**
 * The patient's picture if it lies on the company's picture host, else the default one. Other hosts may forbid drawing
 * theirs.
 */
export const patientPicture = ({ img }: PosterPatient): string =>
  img && pageOrigin(img) === pageOrigin(envConfig.pictureHostUrl) ? img : assetsConfig.defaultHeadImage

const size = { width: 390, height: 700 }
/** Pixels of the file for each pixel of the drawing, so that the poster is sharp on any phone. */
const sharpness = 3
const gold = '#fdd159'

interface Poster {
  /** The counselor's. */
  name: string
  patients: readonly PosterPatient[]
  /** Address of the picture by which patients join; without it the poster would invite nobody. */
  qrCode: string
}

/** Draws the greeting to be shared and gives the path of its file. */
export async function drawPoster({ name, patients, qrCode }: Poster): Promise<string> {
  const shown = patients.slice(0, 4)
  const [ground, code, ...faces] = await Promise.all([
    load(doctorDayGround),
    load(qrCode),
    ...shown.map(async (patient) => (await load(patientPicture(patient))) ?? load(assetsConfig.defaultHeadImage)),
  ])
  if (!code) throw new RequestFailure('unsent', 'The code on the poster could not be loaded')

  const canvas = document.createElement('canvas')
  canvas.width = size.width * sharpness
  canvas.height = size.height * sharpness
  const pen = canvas.getContext('2d')
  if (!pen) throw new Error('No memory for the poster')
  pen.scale(sharpness, sharpness)

  const write = (text: string, x: number, y: number, px: number, font = ''): void => {
    pen.font = `${font} ${px}px sans-serif`
    pen.fillText(text, x, y)
  }
  const place = (picture: CanvasImageSource | undefined, x: number, y: number, width: number, height = width): void => {
    if (picture) pen.drawImage(picture, x, y, width, height)
  }

  pen.fillStyle = '#FFFFFF'
  pen.fillRect(0, 0, size.width, size.height)
  place(ground, 0, 0, size.width, size.height)

  pen.fillStyle = gold
  pen.textAlign = 'center'
  write('医术精湛 赞传四方', 190, 100, 20)
  pen.textAlign = 'left'
  write('尊敬的', 60, 140, 15)
  write(name, 110, 140, 20, 'bold')
  write('医生：', Math.max(200, 116 + pen.measureText(name).width), 140, 15) // some names are long
  write('感谢您一直以来对院外患者的辛勤付出！', 60, 165, 15)
  write('祝您医师节快乐！', 60, 190, 15)

  for (const [row, patient] of shown.entries()) {
    const top = 45 * row
    pen.globalAlpha = [1, 1, 0.6, 0.2][row] ?? 1
    place(faces[row], 60, 215 + top, 35)
    write(maskedName(patient.name), 100, 240 + top, 14)
    write(daysText(patient.manageDay), 150, 240 + top, 14)
    write(attainmentText(patient.sugarRatio), 240, 240 + top, 14)
  }
  pen.globalAlpha = 1

  write('沃岚糖小帆院外患者 敬上', 60, 430, shown.length ? 14 : 15)
  write('长按识别二维码>>', 120, 610, 16)
  write('入组居家血糖管理', 120, 635, 16)
  write('提升达标率', 120, 660, 16)
  place(code, 290, 590, 80)
  pen.strokeStyle = gold
  pen.lineWidth = 3
  pen.strokeRect(286, 586, 88, 88)

  return canvasToFile(canvas)
}

/** Loads a picture. If that fails, its place on the poster stays empty. */
async function load(address: string): Promise<HTMLCanvasElement | undefined> {
  try {
    return await drawPicture(await readFile(address))
  } catch (error) {
    console.warn('A picture of the poster could not be loaded', error)
    return undefined
  }
}
