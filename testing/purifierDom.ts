// The HTML purifier asks each node for its `nodeName`, and removes nodes while it iterates over them. happy-dom can do
// neither.
const names: Readonly<Record<number, string>> = { 3: '#text', 8: '#comment', 9: '#document', 11: '#document-fragment' }
Object.defineProperty(Node.prototype, 'nodeName', {
  get(this: Element) {
    return names[this.nodeType] ?? this.tagName
  },
})
const following = (node: Node, root: Node): Node | null => {
  if (node.firstChild) return node.firstChild
  for (let up: Node | null = node; up && up !== root; up = up.parentNode) if (up.nextSibling) return up.nextSibling
  return null
}
document.createNodeIterator = (root: Node) => {
  let before: Node | undefined
  let current: Node | undefined
  const nextNode = (): Node | null => {
    if (!current) return (current = root)
    if (root.contains(current)) before = current
    const next = following(before ?? root, root)
    current = next ?? current
    return next
  }
  return { nextNode } as NodeIterator
}

export {}
