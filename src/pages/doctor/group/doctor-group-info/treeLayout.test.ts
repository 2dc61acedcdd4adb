/*
 * Checks where the cards of a team tree are placed and which of them are drawn for a given
 * section. Positions are in card widths, measured from the root.
 */
import { expect, it } from 'vitest'
import type { TeamTreeNode } from '@/api/teamMember'
import { drawnIn, placeNodes } from './treeLayout'

/**
 * Fills just the fields that the layout and these tests read.
 */
const node = (name: string, ...children: TeamTreeNode[]) =>
  ({ doc_name: name, children }) as Partial<TeamTreeNode> as TeamTreeNode
const team = node('root', node('a'), node('b', node('b1'), node('b2'), node('b3')), node('c', node('c1')))

const places = (...unfolded: string[]) =>
  placeNodes(team, new Set(unfolded)).map(({ node: { doc_name }, x, level }) => [doc_name, x, level])

it('puts a card above the middle of its row and leaves out what is folded', () => {
  expect(places()).toEqual([['root', 0, 0]])
  expect(places('0', '0/2')).toEqual([
    ['root', 0, 0],
    ['a', -1, 1],
    ['b', 0, 1],
    ['c', 1, 1],
    ['c1', 1, 2],
  ])
  // Unfolded, b needs room for three cards, so the row is 1 + 3 + 1 = 5 wide with its middle at
  // 2.5. Thus a stands at 0.5 - 2.5 = -2.
  expect(places('0', '0/1')).toEqual([
    ['root', 0, 0],
    ['a', -2, 1],
    ['b', 0, 1],
    ['b1', -1, 2],
    ['b2', 0, 2],
    ['b3', 1, 2],
    ['c', 2, 1],
  ])
})

it('draws of five hundred cards those in sight, on the part of their line that is', () => {
  const row = node('root', ...Array.from({ length: 500 }, (_, index) => node(String(index))))
  const { cards, bars } = drawnIn(placeNodes(row, new Set(['0'])), { left: 100, right: 104, top: 0, bottom: 3 })
  // Card n stands at n + 0.5 - 250, so card 350 at 100.5. Card 349 ends exactly at the edge, 100,
  // and is left out.
  expect(cards.map((card) => card.node.doc_name)).toEqual(['350', '351', '352', '353'])
  // The whole line runs from -249.5 to 249.5; the section leaves 100 to 104 of it.
  expect(bars).toEqual([{ key: '0', left: 100, width: 4, level: 1 }])
})
