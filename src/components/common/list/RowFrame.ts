import { defineComponent, h, type PropType, type VNodeChild } from 'vue'

export type DrawRow<Row> = (given: { row: Row; index: number }) => VNodeChild

/** More pages may follow, and without this a screen reader counts the rows that happen to stand on the page. */
const unknownSize = -1

/** One row of a list as a component of its own, so that it is drawn again only when the row itself changes. */
export const RowFrame = defineComponent({
  props: {
    row: { type: null as unknown as PropType<unknown>, required: true },
    index: { type: Number, required: true },
    draw: { type: Function as PropType<DrawRow<never>>, required: true },
  },
  setup: (props) => () =>
    h('div', { class: 'row-frame', role: 'article', 'aria-posinset': props.index + 1, 'aria-setsize': unknownSize }, [
      props.draw({ row: props.row as never, index: props.index }),
    ]),
})
