import { DeviceFailure } from './deviceFailure'

/** An iPhone draws nothing on a larger canvas. */
const maxPixels = 16_777_216

/** The size at which a picture is drawn: never enlarged, in its proportions. */
export function drawnSize(width: number, height: number, maxWidth = Infinity): { width: number; height: number } {
  const scale = Math.min(1, maxWidth / width, Math.sqrt(maxPixels / (width * height)))
  return { width: Math.max(1, Math.floor(width * scale)), height: Math.max(1, Math.floor(height * scale)) }
}

/** Draws a picture anew, upright and on white, as a JPEG. `quality` goes from 1 to 100. */
export async function toJpeg(picture: Blob, quality: number, maxWidth?: number): Promise<Blob> {
  const canvas = await drawPicture(picture, maxWidth)
  try {
    return await canvasToBlob(canvas, 'image/jpeg', quality)
  } finally {
    canvas.width = 0 // frees its memory at once; some phones have room for few of them
  }
}

export async function drawPicture(picture: Blob, maxWidth?: number): Promise<HTMLCanvasElement> {
  const image = await loadImage(picture)
  const canvas = document.createElement('canvas')
  Object.assign(canvas, drawnSize(image.naturalWidth, image.naturalHeight, maxWidth))
  const context = canvas.getContext('2d')
  if (!context) throw new DeviceFailure('failed', '内存不足，图片无法处理')
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(image, 0, 0, canvas.width, canvas.height)
  return canvas
}

export function canvasToBlob(canvas: HTMLCanvasElement, type: string, quality: number): Promise<Blob> {
  return new Promise((resolve, reject) => {
    const take = (blob: Blob | null) => (blob ? resolve(blob) : reject(new DeviceFailure('failed', '图片生成失败')))
    canvas.toBlob(take, type, quality / 100)
  })
}

async function loadImage(picture: Blob): Promise<HTMLImageElement> {
  const image = new Image()
  const url = URL.createObjectURL(picture)
  try {
    await new Promise((resolve, reject) => {
      image.onload = resolve
      image.onerror = () => reject(new DeviceFailure('failed', '图片无法读取，请换一张'))
      image.src = url
    })
    return image
  } finally {
    URL.revokeObjectURL(url)
  }
}
