import { systemInfo } from '@/platform/system'

let remark: HTMLElement | undefined
let timesHidden = 0

/**
 * Says above the screen why the app is about to ask for a permission, as the stores of these two brands demand. One that
 * is still to be seen stays as it is.
 */
export async function showPermissionRemark(title: string, text: string) {
  if (!text) return
  const hiddenBefore = timesHidden
  const { brand, statusBarHeight } = await systemInfo()
  if (!['huawei', 'honor'].includes(brand.toLowerCase())) return
  // The answer may have come, and hidden the remark, before it was there.
  if (timesHidden !== hiddenBefore || remark) return
  remark = draw(title, text, statusBarHeight + 48)
  document.body.append(remark)
  // An open dialog would cover it otherwise.
  remark.showPopover?.()
}

export function hidePermissionRemark() {
  timesHidden++
  remark?.remove()
  remark = undefined
}

function draw(title: string, text: string, top: number) {
  const box = element('', {
    position: 'fixed', inset: `${top}px 5% auto`, zIndex: '5000', boxSizing: 'border-box', width: '90%', minHeight: '100px',
    margin: '0', padding: '5px 3%', border: '0', borderRadius: '5px', background: '#fafafa', boxShadow: 'var(--shadow-float)',
  })
  box.id = 'permiss'
  box.popover = 'manual'
  box.role = 'status'
  if (title) box.append(element(title, { fontSize: '16px', lineHeight: '30px', color: '#000' }))
  box.append(element(text, { fontSize: '14px', lineHeight: '20px', color: '#656563' }))
  return box
}

function element(text: string, style: Partial<CSSStyleDeclaration>) {
  const made = document.createElement('div')
  made.textContent = text
  Object.assign(made.style, style)
  return made
}
