/** Texts that the server writes in place of a remark. They say how the patient came to the counselor. */
const systemRemarkArr: readonly string[] = ['系统推荐', '扫码关联', '扫描二维码', '扫码绑定']

/** The counselor's own name for a patient; empty if there is none. */
export function ownRemark(remark: string | null | undefined): string {
  const text = String(remark ?? '')
  return systemRemarkArr.includes(text.trim()) ? '' : text
}

/** How a patient is called in chats. */
export function nameWithRemark(remark: string | null | undefined, name: string): string {
  const own = ownRemark(remark)
  return own ? `${own}（${name}）` : name
}
