/*
 * Builds the picture on a canvas of its own, from top to bottom: title, rows of keys, head texts,
 * chart. All heights are summed first, because setting a canvas's size wipes it and resets its
 * pen. Once the pen is scaled and translated, positions count in screen pixels from inside the
 * margin. The drawer's option goes to a temporary chart without a place in the page, whose canvas
 * is then copied in.
 */
import { init } from 'echarts/core'
import { textWidth, type Size } from '../frame'
import { shapePaths, type Key } from '../marks'
import type { TimeRange } from '../timeScale'
import type { Drawer } from './drawing'
import { paint, type Look } from '../look'

/** Pixels of the file for one of the screen: sharp on any phone that receives it. */
const sharpness = 3

interface Header {
  title?: string
  /** Units and days. */
  head: readonly string[]
  keys: readonly Key[]
}

/** The chart on white, with its title and legend, drawn apart from the one on the screen. */
export function drawPicture(
  drawer: Drawer,
  size: Size,
  shown: TimeRange | undefined,
  { title, head, keys }: Header,
  look: Look,
): HTMLCanvasElement {
  const space = look.em * 1.2
  const titleHeight = title ? look.em * 2.4 : 0
  const placed = placeKeys(keys, size.width, look.em)
  const headHeight = head.length ? look.em * 1.6 : 0
  // Counts from the edge of the canvas, margin included, so the translated pen uses `top - space`.
  // With em 16, a title, one row of keys and head texts: 19.2 + 38.4 + 32 + 25.6 = 115.2.
  const top = space + titleHeight + (placed.at(-1)?.bottom ?? 0) + headHeight

  const canvas = document.createElement('canvas')
  canvas.width = (size.width + 2 * space) * sharpness
  canvas.height = (top + size.height + space) * sharpness
  const pen = canvas.getContext('2d')
  if (!pen) throw new Error('No memory for a picture of the chart')
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.scale(sharpness, sharpness)
  pen.translate(space, space)
  pen.textBaseline = 'middle'
  if (title) {
    pen.fillStyle = look.token('text')
    pen.font = `600 ${look.em * 1.35}px ${look.font}`
    pen.fillText(title, 0, look.em, size.width)
  }
  pen.font = `${look.em}px ${look.font}`
  for (const { key, x, bottom } of placed) drawKey(pen, key, x, titleHeight + bottom - look.em * 1.6, look)
  pen.fillStyle = look.token('text-2')
  for (const [index, text] of head.entries()) {
    // Three texts stand at 0, 0.5 and 1 of the width; a single one at 0, where the floor of 1
    // avoids 0 / 0.
    const place = index / Math.max(1, head.length - 1)
    pen.textAlign = place === 0 ? 'left' : place === 1 ? 'right' : 'center'
    pen.fillText(text, size.width * place, top - space - headHeight / 2)
  }
  pen.textAlign = 'left'
  drawChart(pen, drawer, size, shown, top - space)
  return canvas
}

function drawChart(
  pen: CanvasRenderingContext2D,
  drawer: Drawer,
  size: Size,
  shown: TimeRange | undefined,
  top: number,
): void {
  const chart = init(document.createElement('div'), undefined, { ...size, devicePixelRatio: sharpness })
  try {
    // `animation` comes last to override the drawer's: the canvas is taken at once and would catch
    // only the first frame.
    chart.setOption({ ...drawer(size, shown), animation: false })
    const body = chart.renderToCanvas({ pixelRatio: sharpness })
    pen.drawImage(body, 0, top, size.width, size.height)
    body.width = 0 // frees its memory at once; some phones have room for few canvases
  } finally {
    chart.dispose()
  }
}

/**
 * In ems: the line of 28 units in `drawKey`, at 16 units to the em.
 */
const iconWidth = 1.75

function placeKeys(keys: readonly Key[], width: number, em: number): { key: Key; x: number; bottom: number }[] {
  let x = 0
  let bottom = em * 2
  return keys.map((key) => {
    const keyWidth = (iconWidth + 0.4) * em + textWidth(key.name, em)
    // The first key of a row stays there even if it is too wide; wrapping it would only leave an
    // empty row.
    if (x && x + keyWidth > width) {
      x = 0
      bottom += em * 1.6
    }
    const place = { key, x, bottom }
    x += keyWidth + em * 1.2
    return place
  })
}

/** The same sign as the legend on the screen shows. */
function drawKey(
  pen: CanvasRenderingContext2D,
  { name, color, shape, line, planned }: Key,
  x: number,
  y: number,
  look: Look,
): void {
  pen.save()
  pen.translate(x, y)
  pen.scale(look.em / 16, look.em / 16)
  pen.strokeStyle = pen.fillStyle = paint(look, color)
  pen.lineWidth = 2.5
  if (line) {
    pen.setLineDash(planned ? [5, 4] : [])
    pen.stroke(new Path2D('M0 8h28'))
    pen.setLineDash([])
  }
  if (shape) {
    pen.translate(6, 0)
    const path = new Path2D(shapePaths[shape])
    // The white filling hides the line behind the shape and leaves only its coloured rim.
    if (planned) {
      pen.fillStyle = '#fff'
      pen.stroke(path)
    }
    pen.fill(path)
  }
  pen.restore()
  pen.fillStyle = look.token('text-2')
  pen.fillText(name, x + (iconWidth + 0.4) * look.em, y + look.em / 2)
}
