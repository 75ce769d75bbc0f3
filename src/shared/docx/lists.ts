import { AlignmentType, LevelFormat } from 'docx'
import type { RichContentNode } from '../content/rich-content'
import {
  type BuildState,
  type DocxBlock,
  FURTHER_ITEM_STYLES,
  indented,
  type ListMarker,
  type MapNode,
} from './build-state'

const LEVEL_COUNT = 9
const LEVEL_INDENT_TWIPS = 720

/** By the `type` of an ordered list. */
const NUMBER_FORMATS = new Map<unknown, (typeof LevelFormat)[keyof typeof LevelFormat]>([
  ['a', LevelFormat.LOWER_LETTER],
  ['A', LevelFormat.UPPER_LETTER],
  ['i', LevelFormat.LOWER_ROMAN],
  ['I', LevelFormat.UPPER_ROMAN],
])

export function mapList(list: RichContentNode, state: BuildState, mapNode: MapNode): DocxBlock[] {
  if (list.type === 'taskList') return mapTaskList(list, state, mapNode)
  const level = Math.min(state.listDepth, LEVEL_COUNT - 1)
  const marker = markerOf(list, state, level)
  const inside = { ...state, listDepth: state.listDepth + 1 }
  return (list.content ?? []).flatMap(({ content = [] }) => {
    const first = content.find(child => child.type === 'paragraph')
    return content.flatMap(child =>
      mapNode(child, inside, child === first ? marker : furtherMarkerOf(level)),
    )
  })
}

/**
 * Word has no lists with boxes: their items are paragraphs, and within an item of another list further ones of
 * it. They are no level of a list either, or a list in them would begin at its second one.
 */
function mapTaskList(list: RichContentNode, state: BuildState, mapNode: MapNode): DocxBlock[] {
  const marker = state.listDepth > 0 ? furtherMarkerOf(state.listDepth - 1) : undefined
  return (list.content ?? []).flatMap(({ attrs, content: [first, ...others] = [] }) => [
    ...(first ? mapNode(withCheckbox(first, attrs?.checked === true), state, marker) : []),
    ...others.flatMap(child => mapNode(child, indented(state), marker)),
  ])
}

const furtherMarkerOf = (level: number): ListMarker => ({
  style: FURTHER_ITEM_STYLES[level]?.id,
  indent: { left: (level + 1) * LEVEL_INDENT_TWIPS },
})

/** Every ordered list gets a numbering of its own, so that it counts from its own start. */
function markerOf(list: RichContentNode, { flow }: BuildState, level: number): ListMarker {
  if (list.type === 'bulletList') return { bullet: { level } }
  const reference = `list-${flow.numbering.length}`
  const start = Math.max(1, Math.floor(Number(list.attrs?.start)) || 1)
  const levels = Array.from({ length: LEVEL_COUNT }, (_, each) => ({
    level: each,
    format: NUMBER_FORMATS.get(list.attrs?.type) ?? LevelFormat.DECIMAL,
    text: `%${each + 1}.`,
    alignment: AlignmentType.LEFT,
    start: each === level ? start : 1,
    style: { paragraph: { indent: { left: (each + 1) * LEVEL_INDENT_TWIPS, hanging: 480 } } },
  }))
  flow.numbering.push({ reference, levels })
  return { numbering: { reference, level } }
}

const withCheckbox = (paragraph: RichContentNode, isChecked: boolean): RichContentNode => ({
  ...paragraph,
  content: [{ type: 'text', text: isChecked ? '☑ ' : '☐ ' }, ...(paragraph.content ?? [])],
})
