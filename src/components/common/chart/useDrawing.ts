import { onBeforeUnmount, onMounted, ref, watch, type Ref, type ShallowRef } from 'vue'
import { canvasToFile } from '@/platform/pictures'
import type { Chart } from './chart'
import type { Drawer, Drawing } from './engine/drawing'
import type { Size } from './frame'
import { headOf } from './head'
import { readLook, type Look } from './look'
import { legendOf } from './marks'
import type { TimeRange } from './timeScale'

/** Draws a chart in its box whenever the chart, the box or the shown time changes. A hidden box waits until it is seen. */
export function useDrawing(
  box: Readonly<ShallowRef<HTMLElement | null>>,
  chart: () => Chart,
  size: Readonly<Ref<Size>>,
  shown: Readonly<Ref<TimeRange | undefined>>,
) {
  const status = ref<'loading' | 'failed' | 'drawn'>('loading')
  let drawing: Drawing | undefined
  let drawer: Drawer | undefined
  let drawnKind: Chart['kind'] | undefined
  let frame = 0

  /** The chart library comes with the first chart, its parts with the first chart that needs them. */
  async function prepare(): Promise<void> {
    const element = box.value
    const wanted = chart()
    if (!element) return
    try {
      const [{ openDrawing }, made] = await Promise.all([
        import('./engine/drawing'),
        drawerFor(wanted, readLook(element)),
      ])
      if (wanted !== chart() || !box.value) return // a newer chart is on its way, or the screen has closed
      if (wanted.kind !== drawnKind) {
        drawing?.dispose()
        drawing = openDrawing(element)
      }
      drawnKind = wanted.kind
      drawer = made
      drawSoon()
    } catch (error) {
      console.error('The chart could not be drawn', error)
      status.value = 'failed'
    }
  }

  /** Once for each picture that the screen shows, however many changes come before it. */
  function drawSoon(): void {
    frame ||= requestAnimationFrame(() => {
      frame = 0
      if (!drawing || !drawer || !size.value.width || !size.value.height) return
      drawing.draw(drawer, size.value, shown.value)
      status.value = 'drawn'
    })
  }

  /** An app-local path of the chart as a picture. */
  async function exportPicture({ title }: { title?: string } = {}): Promise<string> {
    const element = box.value
    if (!element) throw new Error('The chart has been closed')
    const look = readLook(element)
    const [{ drawPicture }, made] = await Promise.all([import('./engine/picture'), drawerFor(chart(), look)])
    const area = size.value.width ? size.value : { width: look.em * 27, height: look.em * 18, em: look.em }
    const canvas = drawPicture(
      made,
      area,
      shown.value,
      { title, head: headOf(chart(), shown.value), keys: legendOf(chart()) },
      look,
    )
    try {
      return await canvasToFile(canvas)
    } finally {
      canvas.width = 0 // frees its memory at once
    }
  }

  onMounted(prepare)
  watch(chart, prepare, { flush: 'post' })
  watch([size, shown], drawSoon)
  onBeforeUnmount(() => {
    cancelAnimationFrame(frame)
    drawing?.dispose()
    drawing = undefined
  })

  return { status, prepare, exportPicture }
}

async function drawerFor(chart: Chart, look: Look): Promise<Drawer> {
  switch (chart.kind) {
    case 'time':
    case 'category':
    case 'rows':
      return (await import('./engine/axes')).drawerOf(chart, look)
    case 'ring':
    case 'pie':
    case 'radar':
    case 'gauge':
      return (await import('./engine/round')).drawerOf(chart, look)
  }
}
