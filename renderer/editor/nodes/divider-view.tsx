/*
 * Draws a divider in one of two forms, chosen by whether its attributes resolve to an ornament.
 * Without one it is a plain rule, coloured through its border.
 */
import { DividerOrnament } from '@pages/foundation/ornaments/divider-ornament'
import { getDividerColor, resolveDividerOrnament } from '@shared/content/divider'
import { type NodeViewProps, NodeViewWrapper } from '@tiptap/react'

/** A divider with the line and the mark that the writer chose, or the plain rule. */
export function DividerNodeView({ node }: NodeViewProps) {
  const ornament = resolveDividerOrnament(node.attrs)
  // React leaves out a style that is undefined, so the colour then comes from the stylesheet.
  const color = getDividerColor(node.attrs.dividerColor) ?? undefined
  if (!ornament) {
    return (
      <NodeViewWrapper contentEditable={false} data-divider="">
        <hr style={{ borderTopColor: color }} />
      </NodeViewWrapper>
    )
  }
  // The mark may be missing, in which case its data attribute is left out.
  const { line, mark } = ornament
  return (
    <NodeViewWrapper
      contentEditable={false}
      role="separator"
      className="divider-ornament"
      data-divider=""
      data-divider-line={line}
      data-divider-mark={mark ?? undefined}
      style={{ color }}
    >
      <DividerOrnament
        line={line}
        mark={mark}
        markColor={getDividerColor(node.attrs.dividerMarkColor)}
      />
    </NodeViewWrapper>
  )
}
