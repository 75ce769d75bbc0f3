/*
 * Draws an ornament at a width that is a share of its column, and lets the writer change that
 * share by dragging a corner. During a drag the width comes from the resize hook alone. On release
 * the hook hands over the final percentage, which is written to the node as a string such as
 * '60%'. The next render then reads its geometry from the changed attributes.
 */
import {
  MIN_DECORATION_RATIO,
  resolveDecorationGeometry,
} from '@pages/foundation/ornaments/decoration-catalog'
import { DecorationDrawing } from '@pages/foundation/ornaments/decoration-drawing'
import { alignedMargin, flipTransform } from '@pages/foundation/ornaments/placement'
import { useTranslation } from '@pages/foundation/texts/translate'
import { clamp } from '@shared/utils/clamp'
import type { NodeViewProps } from '@tiptap/react'
import { useRef } from 'react'
import { menuAction } from '../../toolbar/menu-action'
import { CORNERS, useCornerResize } from '../corner-resize'
import './decoration.css'

/** An ornament in the text: placed, coloured, flipped, and resized by its corners. */
export function DecorationFigure({ node, editor, selected, getPos }: NodeViewProps) {
  const { t } = useTranslation()
  const frame = useRef<HTMLDivElement>(null)
  const resize = useCornerResize(percent => {
    const position = getPos()
    // The node may have left the document by the time the corner is released.
    if (position === undefined) return
    menuAction(editor)
      .command(({ tr }) => Boolean(tr.setNodeAttribute(position, 'width', `${percent}%`)))
      .setNodeSelection(position)
      .run()
  })
  const geometry = resolveDecorationGeometry(node.attrs)
  // Has to stand below the hooks, which React needs to run in the same order at each render.
  if (!geometry) return <div className="unknown-decoration">{t('editor.decoration.unknown')}</div>
  // A drag counts as held too, so the corners stay even if the selection moves meanwhile.
  const isHeld = selected || resize.drawnWidth !== null
  const percentAt = (outwards: number) => {
    // With no parent, or one of zero width, dividing by infinity adds nothing and the width stays
    // as it was.
    const column =
      frame.current?.parentElement?.getBoundingClientRect().width || Number.POSITIVE_INFINITY
    // A ratio of 0.5 in a column of 800 pixels, dragged out by 80, gives 0.6 and so 60.
    return Math.round(clamp(geometry.widthRatio + outwards / column, MIN_DECORATION_RATIO, 1) * 100)
  }
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for a form
    <div
      ref={frame}
      role="group"
      aria-label={t('editor.decoration.name')}
      className="decoration-frame"
      data-drag-handle=""
      data-held={isHeld || undefined}
      style={{
        width: `${resize.drawnWidth ?? geometry.widthRatio * 100}%`,
        margin: alignedMargin(node.attrs.alignment, '0.75rem'),
        color: node.attrs.color ?? undefined,
      }}
    >
      <DecorationDrawing
        entry={geometry.entry}
        style={{ aspectRatio: geometry.aspectRatio, transform: flipTransform(node.attrs) }}
      />
      {editor.isEditable &&
        isHeld &&
        CORNERS.map(corner => (
          <button
            key={corner}
            type="button"
            tabIndex={-1}
            className="image-corner"
            data-corner={corner}
            aria-label={t('editor.decoration.resize', { corner })}
            onPointerDown={event => resize.start(corner, event, percentAt)}
          />
        ))}
    </div>
  )
}
