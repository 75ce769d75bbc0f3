import { type NodeViewProps, NodeViewWrapper } from '@tiptap/react'
import { useRef } from 'react'
import { CORNERS, useCornerResize } from '../corner-resize'
import { useElementWidth } from '../element-width'
import { clampWidth, imageWidthStyle, isUnsavedImage, startWidth } from './image-size'
import { UnsavedImageBadge } from './unsaved-image-badge'
import './image.css'

/** A picture in the text: placed, turned over, and drawn larger or smaller by its corners. */
export function ImageNodeView({ node, editor, selected, getPos, updateAttributes }: NodeViewProps) {
  const { src, alt, width, alignment, flipX, flipY } = node.attrs
  const editorWidth = useElementWidth(editor.view.dom)
  const naturalWidth = useRef(0)
  const widthAtStart = useRef(0)
  const selectImage = () => {
    const position = getPos()
    if (position !== undefined) editor.commands.setNodeSelection(position)
  }
  const resize = useCornerResize({
    onResize: outwards => {
      const resized = clampWidth(widthAtStart.current + outwards, editorWidth)
      updateAttributes({ width: Math.round(resized) })
    },
    onEnd: selectImage,
  })
  const flips = [flipX && 'scaleX(-1)', flipY && 'scaleY(-1)'].filter(Boolean).join(' ')
  const isHeld = selected || resize.isResizing
  return (
    <NodeViewWrapper
      className="image-block"
      data-alignment={alignment}
      data-held={isHeld || undefined}
    >
      <div className="image-frame" data-drag-handle="" style={{ width: imageWidthStyle(width) }}>
        {/* biome-ignore lint/a11y/useKeyWithClickEvents: the arrow keys reach the picture as a block */}
        <img
          src={src}
          alt={alt ?? ''}
          style={{ transform: flips || undefined }}
          onLoad={event => {
            naturalWidth.current = event.currentTarget.naturalWidth
          }}
          onClick={selectImage}
        />
        {editor.isEditable &&
          isHeld &&
          CORNERS.map(corner => (
            <span
              key={corner}
              className="image-corner"
              data-corner={corner}
              onPointerDown={event => {
                widthAtStart.current = startWidth(width, naturalWidth.current, editorWidth)
                resize.start(corner, event)
              }}
            />
          ))}
        {editor.isEditable && isUnsavedImage(node.attrs) && (
          <UnsavedImageBadge src={src} alt={alt} onSaved={updateAttributes} />
        )}
      </div>
    </NodeViewWrapper>
  )
}
