import { readFile } from '@/platform/files'
import { drawPicture } from '@/platform/media/canvas'
import { canvasToFile } from '@/platform/pictures'

/** What the poster of a product shows. Pictures are addresses, empty for none. */
interface PosterContent {
  logo: string
  slogan: string
  headImage: string
  userName: string
  thumb: string
  title: string
  price: string
  integralDeduction: string
  /** Leads to the product in the maker's mini-program. */
  code: string
}

const size = { width: 340, height: 580 }
/** Pixels of the file for one of the drawing: sharp on any phone that receives it. */
const sharpness = 3
const titleFont = 'bold 18px Arial, sans-serif'
const [lineWidth, lastLineWidth] = [210, 190]

/** At most two lines; what does not fit is left out behind "...". */
export function titleLines(title: string, widthOf: (text: string) => number): string[] {
  const lines = ['']
  for (const sign of title) {
    const line = lines.at(-1) ?? ''
    if (widthOf(line + sign) <= lineWidth) lines[lines.length - 1] = line + sign
    else lines.push(sign)
  }
  const [first = '', second] = lines
  if (second === undefined) return [first]
  const isCut = lines.length > 2 && widthOf(second) > lastLineWidth
  return [first, isCut ? `${[...second].slice(0, -2).join('')}...` : second]
}

/** Draws the poster and gives the path of its file. */
export async function drawProductPoster(content: PosterContent): Promise<string> {
  const { slogan, headImage, userName, title, price, integralDeduction } = content
  const [logo, head, thumb, code] = await Promise.all([content.logo, headImage, content.thumb, content.code].map(load))
  if (!code) throw new Error('The code of the poster could not be drawn')

  const canvas = document.createElement('canvas')
  canvas.width = size.width * sharpness
  canvas.height = size.height * sharpness
  const pen = canvas.getContext('2d')
  if (!pen) throw new Error('No memory for the poster')
  pen.scale(sharpness, sharpness)

  const write = (text: string, x: number, y: number, font: string, colour: string): void => {
    Object.assign(pen, { font, fillStyle: colour })
    pen.fillText(text, x, y)
  }
  const place = (picture: CanvasImageSource | undefined, x: number, y: number, side: number): void => {
    if (picture) pen.drawImage(picture, x, y, side, side)
  }
  const widthIn = (font: string, text: string): number => {
    pen.font = font
    return pen.measureText(text).width
  }
  const small = '14px Arial, sans-serif'

  pen.fillStyle = '#FFFFFF'
  pen.fillRect(0, 0, size.width, size.height)
  const left = (size.width - 35 - widthIn(small, slogan)) / 2
  place(logo, left, 10, 30)
  write(slogan, left + 35, 30, small, '#ABABAB')
  place(head, 10, 50, 40)
  write(userName, head ? 60 : 10, 75, '16px Arial, sans-serif', '#8D8D8D')
  place(thumb, 10, 110, 320)
  place(code, 220, 440, 100)
  Object.assign(pen, { strokeStyle: '#EEEEEE', lineWidth: 2 })
  pen.strokeRect(10, 110, 320, 320)

  const lines = titleLines(title, (text) => widthIn(titleFont, text))
  for (const [row, line] of lines.entries()) write(line, 10, 465 + 25 * row, titleFont, '#303030')
  const below = 25 * lines.length
  write(price, 10, 475 + below, '20px Arial, sans-serif', '#F3591D')
  write(integralDeduction, 10, 495 + below, small, '#F3591D')
  const hint = '长按识别查看'
  write(hint, 220 + (100 - widthIn(small, hint)) / 2, 560, small, '#5CB64E')

  return canvasToFile(canvas)
}

/** A picture that cannot be had leaves its place empty. */
async function load(address: string): Promise<HTMLCanvasElement | undefined> {
  if (!address) return undefined
  try {
    return await drawPicture(await readFile(address))
  } catch (error) {
    console.warn('A picture of the poster could not be loaded', error)
    return undefined
  }
}
