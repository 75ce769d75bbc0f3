import { BorderStyle } from 'docx'
import { indented, type ListMarker, type MapNode, QUOTE_STYLE } from './build-state'
import { mapList } from './lists'
import { mapDecoration, mapDivider, mapImage } from './pictures'
import { mapTable } from './tables'
import { mapCodeBlock, mapHeading, mapParagraph } from './text-blocks'

const QUOTE_MARKER: ListMarker = {
  style: QUOTE_STYLE.id,
  indent: { left: 720 },
  border: { left: { style: BorderStyle.SINGLE, size: 12, color: 'CCCCCC', space: 10 } },
}

export const processNode: MapNode = (node, state, marker) => {
  const children = node.content ?? []
  switch (node.type) {
    case 'paragraph':
    case 'detailsSummary':
      return mapParagraph(node, state, marker)
    case 'heading':
    case 'entityHeading':
      return mapHeading(node, state)
    case 'detailsContent':
      return children.flatMap(child => processNode(child, indented(state)))
    case 'bulletList':
    case 'orderedList':
    case 'taskList':
      return mapList(node, state, processNode)
    case 'blockquote':
      return children.flatMap(child => processNode(child, state, QUOTE_MARKER))
    case 'codeBlock':
      return mapCodeBlock(node, state)
    case 'horizontalRule':
      return mapDivider(node, state)
    case 'table':
      return mapTable(node, state, processNode)
    case 'image':
      return mapImage(node, state)
    case 'decoration':
      return mapDecoration(node, state)
    case 'text':
    case 'entityMention':
      // Reached inside a block that this version does not know: its words must not get lost.
      return mapParagraph({ type: 'paragraph', content: [node] }, state)
    default:
      return children.flatMap(child => processNode(child, state))
  }
}
