/*
 * Mounts the device panel in an element of its own, at most one at a time, and removes both on
 * closing.
 */
import { createApp, nextTick } from 'vue'
import DevicePanel from './DevicePanel.vue'

type PanelProps = InstanceType<typeof DevicePanel>['$props']

/**
 * Set only while a panel is open, so closing twice does nothing.
 */
let close: (() => void) | undefined

/** Opens the panel, with `section` at one simulator. */
export function showPanel(props: Pick<PanelProps, 'section' | 'startApp'>) {
  close?.()
  const opener = document.activeElement as HTMLElement | null
  const place = document.body.appendChild(document.createElement('div'))
  const app = createApp(DevicePanel, { ...props, onClose: () => close?.() })
  close = () => {
    close = undefined
    app.unmount()
    place.remove()
    void nextTick(() => opener?.focus())
  }
  app.mount(place)
}
