import { readFile } from '@/platform/files'
import { drawPicture } from '@/platform/media/canvas'
import { canvasToFile } from '@/platform/pictures'

const size = 340
/** How many pixels the file has for one of the drawing. With fewer, some phones could not scan the code. */
const sharpness = 3

/** The first line of the picture, with the counselor's `name` if they want to be named. */
export const invitationTitle = (name?: string): string =>
  name === undefined ? '您的专属咨询师邀您加入' : `您的专属咨询师：${name} 邀您加入`

/** Draws the picture that invites a patient, and gives the path of its file. Fails if the code cannot be read. */
export async function drawInvitation(title: string, codeAddress: string): Promise<string> {
  const code = await drawPicture(await readFile(codeAddress))
  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = size * sharpness
  const pen = canvas.getContext('2d')
  if (!pen) throw new Error('No memory for the invitation')
  pen.scale(sharpness, sharpness)
  pen.fillStyle = '#FFFFFF'
  pen.fillRect(0, 0, size, size)

  const write = (text: string, y: number, px: number, colour: string): void => {
    pen.font = `${px}px sans-serif`
    pen.fillStyle = colour
    pen.fillText(text, size / 2, y, size - 20) // squeezes a long name
  }
  pen.textAlign = 'center'
  write(title, 30, 20, '#5CB64E')
  write('居家血糖智能化管理项目', 60, 20, '#5CB64E')
  pen.imageSmoothingQuality = 'high'
  pen.drawImage(code, 70, 80, 200, 200)
  write('长按屏幕识别二维码', 330, 16, '#000000')
  return canvasToFile(canvas)
}
