/*
 * Shows one picture on the canvas and lets it be moved, resized, steered by keys and edited in a
 * popover. Gestures, keys and the restoring of proportions all read one rectangle and commit
 * through one `onCommit`. That pair comes from `useCommittedRect`, which keeps a committed
 * rectangle on screen until the list from the cache changes.
 */
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useEffect, useRef, useState } from 'react'
import { type CanvasImageActions, CanvasImageOptions } from './canvas-image-options'
import { type CanvasRect, clampRectToCanvas } from './canvas-rect'
import { PictureFrame } from './picture-frame'
import { CORNERS, limitCanvasResize } from './resize-rect'
import { type PictureSpace, styleOfRect, useCanvasImageGesture } from './use-canvas-image-gesture'
import { useCanvasImageKeys } from './use-canvas-image-keys'

/**
 * A dragged picture takes this in place of its own `z`. The landing outline gets one less and so
 * lies just beneath it.
 */
const DRAGGED_Z = 2_147_483_646

/** One picture on the library's canvas, with its handles and options. */
export function CanvasImageFrame({
  image,
  isNewest,
  onFrameChange,
  onBringToFront,
  onRemove,
  ...given
}: PictureSpace & CanvasImageActions & { readonly isNewest: boolean }) {
  const { t } = useTranslation()
  const element = useRef<HTMLDivElement>(null)
  const [isOpen, setOpen] = useState(false)
  // Everything below must use this wrapped space and not `given`; otherwise a second change could
  // start from the rectangle before the last commit.
  const space = useCommittedRect(given)
  const { rect, others, canvasWidth } = space
  // `consumeClick` is asked whenever the popover wants to open or close, and a true answer keeps
  // it shut.
  const { dragging, outline, handlersFor, consumeClick } = useCanvasImageGesture(element, space)
  const keys = useCanvasImageKeys(space)

  // Runs when the picture becomes the newest, not on each render. 'nearest' does not scroll if the
  // picture is already in view.
  useEffect(() => {
    if (isNewest) element.current!.scrollIntoView({ block: 'nearest' })
  }, [isNewest])

  // Keeps the width and derives the height: 300 px wide at a ratio of 1.5 gives 200. The result is
  // fitted to the canvas and then limited by the neighbours, so it can fall short of the natural
  // proportions.
  const restoreProportions = () => {
    const proposed = clampRectToCanvas(
      { ...rect, height: rect.width / image.naturalAspectRatio },
      canvasWidth,
    )
    space.onCommit(
      limitCanvasResize(rect, proposed, others, { corner: 'br', keepsProportions: false }),
    )
  }
  return (
    <>
      {dragging === 'move' && (
        <div
          ref={outline}
          className="canvas-landing"
          style={{ ...styleOfRect(rect), zIndex: DRAGGED_Z - 1 }}
        />
      )}
      <div
        ref={element}
        className="canvas-image"
        data-dragging={dragging ?? undefined}
        data-outlined={dragging !== null || keys.preview !== null || isOpen || undefined}
        style={{ ...styleOfRect(keys.preview ?? rect), zIndex: dragging ? DRAGGED_Z : image.z }}
        onTransitionEnd={({ currentTarget }) => currentTarget.removeAttribute('data-settling')}
      >
        <PictureFrame src={image.url} frame={image.frame} />
        <Popover open={isOpen} onOpenChange={open => setOpen(!consumeClick() && open)}>
          <PopoverTrigger
            aria-label={t('overview.library.image')}
            aria-description={t('overview.library.imageHint')}
            {...handlersFor(null)}
            {...keys.handlers}
          />
          <PopoverContent
            align="start"
            sideOffset={12}
            aria-label={t('overview.library.imageOptions')}
          >
            <CanvasImageOptions
              {...{ image, onFrameChange, onBringToFront, onRemove }}
              onRestoreProportions={restoreProportions}
            />
          </PopoverContent>
        </Popover>
        {CORNERS.map(corner => (
          <span
            key={corner}
            data-corner={corner}
            title={t('overview.library.resizeImage')}
            {...handlersFor(corner)}
          />
        ))}
      </div>
    </>
  )
}

/** Shows a committed rectangle until the query cache has updated the list. */
function useCommittedRect(space: PictureSpace): PictureSpace {
  // Compared as text, because an equal rectangle may arrive as a new object.
  const given = JSON.stringify(space.rect)
  const [committed, setCommitted] = useState<{ given: string; rect: CanvasRect } | null>(null)
  // Setting state while rendering makes React render again at once, and the condition is false by
  // then, so it does not loop. Any change of the given rectangle ends the hold, even one that
  // differs from what was committed.
  if (committed && committed.given !== given) setCommitted(null)
  return {
    ...space,
    rect: committed?.rect ?? space.rect,
    onCommit: rect => {
      // Remembers which given rectangle the commit replaced. After a move from left 100 to 200,
      // 200 is shown for as long as the list still says 100.
      setCommitted({ given, rect })
      space.onCommit(rect)
    },
  }
}
