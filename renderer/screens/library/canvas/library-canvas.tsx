import { useCanvasImages } from '@pages/foundation/data/library/library-decoration'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type ReactNode, useState } from 'react'
import { AddCanvasImageDialog } from './add-canvas-image-dialog'
import { type AddImageTarget, CanvasAddImageContext } from './add-image-target'
import { CanvasImageFrame } from './canvas-image-frame'
import {
  arrangeAddedImages,
  type CanvasMeasure,
  getCanvasDrop,
  toCanvasPlacement,
  toCanvasRect,
} from './canvas-placement'
import { useCanvasImageActions } from './use-canvas-image-actions'
import { contentsOf, useCanvasMeasure } from './use-canvas-measure'
import './canvas.css'

type LibraryCanvasProps = {
  /** The project that uploads go into. */
  readonly projectId: number | null
  readonly addImageTarget: AddImageTarget | null
  readonly onAddImageTargetChange: (target: AddImageTarget | null) => void
  readonly children: ReactNode
}

/** The writer's pictures, behind the heading and the shelves. Its parent is what scrolls. */
export function LibraryCanvas({
  projectId,
  addImageTarget,
  onAddImageTargetChange,
  children,
}: LibraryCanvasProps) {
  const [canvas, setCanvas] = useState<HTMLElement | null>(null)
  const measure = useCanvasMeasure(canvas)
  const [newestId, setNewestId] = useState<number>()
  const visibleMiddle = () => {
    const { scrollTop = 0, clientHeight = 0 } = canvas?.parentElement ?? {}
    return scrollTop + clientHeight / 2
  }
  return (
    <div ref={setCanvas} className="relative">
      <div className="pointer-events-none relative z-1">
        <CanvasAddImageContext value={onAddImageTargetChange}>{children}</CanvasAddImageContext>
      </div>
      <CanvasImages measure={measure} newestId={newestId} />
      <AddCanvasImageDialog
        open={addImageTarget !== null}
        projectId={projectId}
        getDrop={index =>
          getCanvasDrop(index, addImageTarget ?? { kind: 'viewport' }, measure, visibleMiddle())
        }
        arrange={(added, shown) => {
          setNewestId(added.at(-1)?.id)
          return arrangeAddedImages(added, shown, measure, canvas ? contentsOf(canvas) : [])
        }}
        onClose={() => onAddImageTargetChange(null)}
      />
    </div>
  )
}

type CanvasImagesProps = {
  readonly measure: CanvasMeasure
  /** Was added last, and is scrolled to. */
  readonly newestId: number | undefined
}

function CanvasImages({ measure, newestId }: CanvasImagesProps) {
  const { t } = useTranslation()
  const query = useCanvasImages()
  const { changeImage, bringToFront, removeImage } = useCanvasImageActions()
  // Until the shelves are rendered, there is nothing to place their pictures against.
  const images = measure.anchors.size > 1 ? (query.data ?? []) : []
  const rects = images.map(image => toCanvasRect(image, measure))
  return (
    <div className="absolute inset-0 isolate">
      <InlineLoadFailure
        queries={[query]}
        text={t('overview.library.imagesUnavailable')}
        className="justify-center"
      />
      {images.map((image, at) => (
        <CanvasImageFrame
          key={image.id}
          image={image}
          isNewest={image.id === newestId}
          rect={rects[at]!}
          others={rects.toSpliced(at, 1)}
          canvasWidth={measure.width}
          onCommit={rect => changeImage(image.id, toCanvasPlacement(rect, measure))}
          onFrameChange={frame => changeImage(image.id, { frame })}
          onBringToFront={() => bringToFront(image.id)}
          onRemove={() => removeImage(image.id)}
        />
      ))}
    </div>
  )
}
