/*
 * Composes a new canvas from a curve that is already drawn and the texts around it, stacked from
 * top to bottom. Font, colours and head texts are read from the live figure, so it has to be
 * styled and laid out when this runs. The legend is measured first, because the number of its rows
 * decides how tall the canvas must be, and drawing starts after that.
 */
import { cssColor, painterFor } from './colors'
import { shapePaths, type Key } from './marks'

/** A picture of a curve on white, as the screen shows it: with its title, legend, units and days above. */
export function pictureOfCurve(
  figure: HTMLElement,
  curve: HTMLCanvasElement,
  { title, keys }: { title?: string; keys: readonly Key[] },
): HTMLCanvasElement {
  const style = getComputedStyle(figure)
  const em = parseFloat(style.fontSize)
  const paint = painterFor(figure)
  const head = [...figure.querySelectorAll('.chart-head > *')].map(({ textContent }) => textContent ?? '')
  const { clientWidth: width, clientHeight: height } = curve
  // Canvas pixels for each CSS pixel of the curve. The new canvas is sized and scaled by it, so
  // the curve keeps its resolution while the layout counts in CSS pixels.
  const sharpness = curve.width / width
  const space = em * 1.2

  const canvas = document.createElement('canvas')
  const pen = canvas.getContext('2d')
  if (!pen) throw new Error('No memory for a picture of the chart')

  const font = `${em}px ${style.fontFamily}`
  pen.font = font
  const signWidth = em * 2.15
  let [x, y] = [0, title ? em * 2.4 : 0]
  const places = keys.map((key) => {
    const keyWidth = signWidth + pen.measureText(key.name).width
    // A key that would pass the right edge starts a new row. The check of x keeps a key that is
    // too wide by itself from leaving an empty row before it.
    if (x && x + keyWidth > width) [x, y] = [0, y + em * 1.6]
    const place = { key, x, y }
    x += keyWidth + em * 1.2
    return place
  })
  const headTop = keys.length ? y + em * 2 : y
  const curveTop = headTop + em * 1.6

  // Setting the size resets the context, including the font used for measuring, so font and
  // transform have to be set after this.
  canvas.width = (width + 2 * space) * sharpness
  canvas.height = (curveTop + height + 2 * space) * sharpness
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.scale(sharpness, sharpness)
  pen.translate(space, space)
  pen.textBaseline = 'top'
  if (title) {
    pen.fillStyle = paint('var(--color-text)')
    pen.font = `600 ${em * 1.35}px ${style.fontFamily}`
    pen.fillText(title, 0, 0, width)
  }
  pen.font = font
  for (const place of places) drawKey(place)
  pen.fillStyle = paint('var(--color-text-2)')
  for (const [index, text] of head.entries()) {
    // Three texts get the places 0, 0.5 and 1, which gives left, centre and right. The lower limit
    // of 1 keeps a single text at the left instead of dividing by zero.
    const place = index / Math.max(1, head.length - 1)
    pen.textAlign = place === 0 ? 'left' : place === 1 ? 'right' : 'center'
    pen.fillText(text, width * place, headTop)
  }
  pen.drawImage(curve, 0, curveTop, width, height)
  return canvas

  /** Draws the sign of the legend on the screen. */
  function drawKey({ key: { name, color, shape, line, planned }, x, y }: (typeof places)[number]): void {
    if (!pen) return
    pen.save()
    pen.translate(x, y)
    // The paths are drawn in a box of 16, so this makes a shape one em high.
    pen.scale(em / 16, em / 16)
    pen.strokeStyle = pen.fillStyle = paint(cssColor(color))
    pen.lineWidth = 2.5
    if (line) {
      pen.setLineDash(planned ? [5, 4] : [])
      pen.stroke(new Path2D('M0 8h28'))
      pen.setLineDash([])
    }
    if (shape) {
      const path = new Path2D(shapePaths[shape])
      pen.translate(6, 0)
      // The white fill comes after the outline, so it also hides a line running behind the shape.
      if (planned) {
        pen.stroke(path)
        pen.fillStyle = '#fff'
      }
      pen.fill(path)
    }
    pen.restore()
    pen.fillStyle = paint('var(--color-text-2)')
    pen.fillText(name, x + signWidth, y)
  }
}
