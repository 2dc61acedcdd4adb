import { defineComponent, type FunctionalComponent, h, type PropType, type VNodeChild, watch } from 'vue'
import PartFailure from '@/components/common/PartFailure.vue'
import { useDrawFailure } from '@/platform/useDrawFailure'

export type DrawRow<Row> = (given: { row: Row; index: number }) => VNodeChild

interface DrawnRow {
  row: never
  index: number
  draw: DrawRow<never>
}

/** Tells screen readers that the number of rows is unknown. Else they would count only the rows that are drawn. */
const unknownSize = -1

const Drawn: FunctionalComponent<DrawnRow> = ({ row, index, draw }) => draw({ row, index })
Drawn.props = ['row', 'index', 'draw']

/**
 * One row of a list as a component of its own, so that it is drawn again only when the row itself changes. A row that
 * cannot be drawn shows a retry in its place.
 */
export const RowFrame = defineComponent({
  props: {
    row: { type: null as unknown as PropType<unknown>, required: true },
    index: { type: Number, required: true },
    draw: { type: Function as PropType<DrawRow<never>>, required: true },
  },
  setup(props) {
    const { hasFailed, redraw } = useDrawFailure()
    watch(() => props.row, redraw)

    return () =>
      h('div', { class: 'row-frame', role: 'article', 'aria-posinset': props.index + 1, 'aria-setsize': unknownSize }, [
        hasFailed.value ? h(PartFailure, { onRetry: redraw }) : h(Drawn, { ...props, row: props.row as never }),
      ])
  },
})
