import { AlignmentType, LevelFormat } from 'docx'
import type { RichContentNode } from '../content/rich-content'
import {
  type BuildState,
  type DocxBlock,
  FURTHER_ITEM_STYLES,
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
  const level = Math.min(state.listDepth, LEVEL_COUNT - 1)
  const marker = markerOf(list, state, level)
  const furtherMarker = marker && {
    style: FURTHER_ITEM_STYLES[level]?.id,
    indent: { left: (level + 1) * LEVEL_INDENT_TWIPS },
  }
  const inside = { ...state, listDepth: state.listDepth + 1 }
  return (list.content ?? []).flatMap(({ attrs, content = [] }) => {
    const first = content.find(child => child.type === 'paragraph')
    return content.flatMap(child => {
      if (child !== first) return mapNode(child, inside, furtherMarker)
      return mapNode(
        list.type === 'taskList' ? withCheckbox(child, attrs?.checked === true) : child,
        inside,
        marker,
      )
    })
  })
}

/** Every ordered list gets a numbering of its own, so that it counts from its own start. */
function markerOf(
  list: RichContentNode,
  { flow }: BuildState,
  level: number,
): ListMarker | undefined {
  if (list.type === 'taskList') return undefined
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
