/*
 * Estimates how much room each card takes, from text lengths, tag names, image dimensions and
 * concept counts. A card is positioned by an anchor point, so each size also says how far it
 * reaches above and below that point. Text is counted in lines with an average character width
 * instead of being measured.
 */
import { childrenOf, isLooseNode, type LooseNode } from '@shared/content/rich-content'
import type { Size } from '../../graphs/box'
import type { OutlineNode, SegmentNode } from './outline-tree'

// Sizes are estimated from the data, so that the layout needs no rendered card.

export const CARD_WIDTH = 240
export const SEGMENT_BODY_HEIGHT = 150
export const MOST_CONCEPT_ROWS = 6

const ACTION_ROW_HEIGHT = 32
const COLLAPSED_NOTE_LINES = 4

/** `above` and `below` are the room that a card takes from its anchor. */
export type CardSize = Size & { readonly above: number; readonly below: number }

export const centered = ({ width, height }: Size): CardSize => ({
  width,
  height,
  above: height / 2,
  below: height / 2,
})

export function treeCardSize(node: OutlineNode, isExpanded: boolean): CardSize {
  if (node.type === 'folder') return centered({ width: CARD_WIDTH, height: 128 })
  if (node.type === 'segment') {
    const height = SEGMENT_BODY_HEIGHT + 30 + 20 * (countTagRows(node.labels) - 1)
    // The action row counts in `below` but not in `height`: with one row of tags, height is 180,
    // above 90 and below 122.
    return { ...centered({ width: CARD_WIDTH, height }), below: height / 2 + ACTION_ROW_HEIGHT }
  }
  // An expanded note grows downwards only.
  const lines = countLines(node.content, CARD_WIDTH - 46)
  // Taken from the collapsed height in both states, so the top edge stays put when a note expands.
  // Ten lines are 158 high collapsed and 302 expanded: above stays 79 while below goes from 79 to
  // 223.
  const above = noteHeight(lines, false) / 2
  const height = noteHeight(lines, isExpanded)
  return { width: CARD_WIDTH, height, above, below: height - above }
}

export function imageCardSize({ width, height }: SegmentNode['images'][number]): CardSize {
  if (!width || !height || !(width > 0 && height > 0)) return centered({ width: 140, height: 100 })
  // The smaller ratio keeps the proportions within 168 by 158. Small images are enlarged: 20 by 10
  // becomes 168 by 84.
  const scale = Math.min(168 / width, 158 / height)
  return centered({ width: Math.round(width * scale), height: Math.round(height * scale) })
}

export function relationshipCardSize(concepts: number): CardSize {
  const rows = 76 * Math.min(concepts, MOST_CONCEPT_ROWS) + (concepts > MOST_CONCEPT_ROWS ? 78 : 0)
  return centered({ width: 220, height: 34 + rows + 8 })
}

function countTagRows(labels: readonly { readonly name: string }[]): number {
  const addButton = 24
  const room = CARD_WIDTH - 8
  // a long name is cut, and leaves room for the button beside it
  const tags = labels.map(({ name }) => Math.min(5.2 * name.length + 12, room - addButton - 4))
  let rows = 1
  let used = 0
  // The add button wraps like a last tag. Two names of 30 characters take 168 each, so the second
  // passes the 232 of room and opens row two, where the button still fits at 172 + 24.
  for (const width of [...tags, addButton]) {
    const fits = used === 0 || used + width <= room
    if (!fits) rows += 1
    used = (fits ? used : 0) + width + 4
  }
  return rows
}

function noteHeight(lines: number, isExpanded: boolean): number {
  const isLong = lines > COLLAPSED_NOTE_LINES
  const shown = isLong && !isExpanded ? COLLAPSED_NOTE_LINES : lines
  return Math.max(60, shown * 24 + 36 + (isLong ? 26 : 0))
}

function countLines(node: unknown, width: number): number {
  if (!isLooseNode(node)) return 0
  const type = String(node.type)
  if (['paragraph', 'heading', 'blockquote', 'codeBlock'].includes(type)) {
    const text = textOf(node).trim()
    const perLine = Math.max(1, Math.floor(width / 5.4))
    const lines = text ? text.split('\n') : []
    return sum(lines.map(line => Math.max(1, Math.ceil(line.trim().length / perLine))))
  }
  // List items lose 18 of width per nesting level, so deep text wraps sooner.
  const inner = type === 'listItem' || type === 'taskItem' ? Math.max(1, width - 18) : width
  return sum(childrenOf(node).map(child => countLines(child, inner)))
}

function textOf(node: LooseNode): string {
  if (node.type === 'hardBreak') return '\n'
  if (typeof node.text === 'string') return node.text
  return childrenOf(node).filter(isLooseNode).map(textOf).join('')
}

const sum = (numbers: readonly number[]) => numbers.reduce((total, each) => total + each, 0)
