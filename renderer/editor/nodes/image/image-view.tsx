/*
 * Shows a picture, or words in its place when it has no usable source, and offers two ways to
 * change its width. A corner drag draws a temporary width and calls setWidth once on release; the
 * slider calls it at each key press. Both take their limits from resizerOf and end in the same
 * change to the node's width attribute. The handles are rendered only while the picture is held in
 * an editable text.
 */
import { useProjectImages } from '@pages/foundation/data/images/project-images'
import { flipTransform } from '@pages/foundation/ornaments/placement'
import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { decodeAddress } from '@shared/utils/decode-address'
import type { Editor } from '@tiptap/core'
import { NodeSelection } from '@tiptap/pm/state'
import { type NodeViewProps, NodeViewWrapper } from '@tiptap/react'
import { useAtomValue } from 'jotai'
import { type CSSProperties, type KeyboardEvent, type RefObject, useRef, useState } from 'react'
import { useKeyInText } from '../../menus/use-key-in-text'
import { type ActionSeries, menuAction } from '../../toolbar/menu-action'
import { CORNERS, useCornerResize } from '../corner-resize'
import {
  imageWidthStyle,
  isFileName,
  isOnTheWeb,
  isSvg,
  isUnsavedImage,
  LEAST_WIDTH,
  resizerOf,
} from './image-size'
import { UnsavedImageBadge } from './unsaved-image-badge'
import './image.css'

/** A picture in the text: aligned, mirrored, and resized by its corners. */
export function ImageNodeView({ node, editor, selected, getPos, updateAttributes }: NodeViewProps) {
  const { t } = useTranslation()
  const { src, alt, width, alignment } = node.attrs
  const frame = useRef<HTMLDivElement>(null)
  // Holds the address that failed and not just a flag, so a new source gets its own attempt.
  const [failedSource, setFailedSource] = useState<string>()
  const [loadedWidth, setLoadedWidth] = useState<number>()
  // its place is kept from the start: the words below would jump once it has loaded
  const { data: images } = useProjectImages(useAtomValue(currentProjectIdAtom))
  // Supplies the width and height attributes that reserve the space before the file has loaded.
  const stored = images?.find(({ id }) => id === node.attrs.imageId)
  // The corner drag passes no series; the slider passes the one for its current stay in focus.
  const setWidth = (resized: number, series?: ActionSeries) => {
    const position = getPos()
    // The picture can be gone from the document by now.
    if (position === undefined) return
    menuAction(editor, series)
      .command(({ tr }) => Boolean(tr.setNodeAttribute(position, 'width', resized)))
      .setNodeSelection(position)
      .run()
  }
  const resize = useCornerResize(setWidth)
  const isHeld = selected || resize.drawnWidth !== null
  // The first width present wins: the one being dragged, the one set on the node, the loaded
  // file's own, then the stored record's. A node width of '50%' gives '50%', and a drag at 320
  // overrides it with '320px'.
  const pictureWidth = imageWidthStyle(resize.drawnWidth ?? width ?? loadedWidth ?? stored?.width)
  return (
    <NodeViewWrapper
      className="image-block"
      data-alignment={alignment}
      data-held={isHeld || undefined}
    >
      <div
        ref={frame}
        className="image-frame"
        data-drag-handle=""
        style={{ '--picture-width': pictureWidth } as CSSProperties}
      >
        {!src || src === failedSource || isSvg(src) ? (
          <span className="image-missing">
            {isFileName(src)
              ? t('editor.image.notFound', { name: decodeAddress(src) })
              : t(isOnTheWeb(src) ? 'editor.image.onTheWeb' : 'editor.image.notShown')}
          </span>
        ) : (
          <img
            src={src}
            alt={alt ?? ''}
            width={stored?.width ?? undefined}
            height={stored?.height ?? undefined}
            style={{ transform: flipTransform(node.attrs) }}
            onLoad={event => setLoadedWidth(event.currentTarget.naturalWidth)}
            onError={() => setFailedSource(src)}
          />
        )}
        {editor.isEditable && isHeld && (
          <>
            {CORNERS.map(corner => (
              <span
                key={corner}
                className="image-corner"
                data-corner={corner}
                onPointerDown={event => resize.start(corner, event, resizerOf(frame.current!))}
              />
            ))}
            <WidthSlider editor={editor} frame={frame} onChange={setWidth} />
          </>
        )}
        {editor.isEditable && isUnsavedImage(node.attrs) && (
          <UnsavedImageBadge editor={editor} src={src} alt={alt} onSaved={updateAttributes} />
        )}
      </div>
    </NodeViewWrapper>
  )
}

type WidthSliderProps = {
  readonly editor: Editor
  readonly frame: RefObject<HTMLElement | null>
  /**
   * The series is required here, unlike in setWidth, because key presses come in runs.
   */
  readonly onChange: (width: number, series: ActionSeries) => void
}

/**
 * Pixels for each key. The infinite steps of Home and End are cut to the limits in onKeyDown.
 */
const WIDTH_STEPS: Readonly<Record<string, number>> = {
  ArrowRight: 10,
  ArrowUp: 10,
  ArrowLeft: -10,
  ArrowDown: -10,
  PageUp: 100,
  PageDown: -100,
  Home: Number.NEGATIVE_INFINITY,
  End: Number.POSITIVE_INFINITY,
}

/** The corner for the keyboard: Tab moves to it from the selected picture, and the arrow keys resize. */
function WidthSlider({ editor, frame, onChange }: WidthSliderProps) {
  const { t } = useTranslation()
  const slider = useRef<HTMLSpanElement>(null)
  // The same object goes with each step until the next focus replaces it, which ties the steps of
  // one stay together.
  const series = useRef<ActionSeries>({ hasBegun: false })
  // Placeholder limits until begin measures the frame.
  const [range, setRange] = useState({ now: LEAST_WIDTH, most: LEAST_WIDTH })
  // Takes Tab only while a whole node is selected; with a caret or a text range it reports that
  // the key was not meant for the slider.
  useKeyInText(editor, 'Tab', () => {
    const isMeant = editor.state.selection instanceof NodeSelection
    if (isMeant) slider.current?.focus()
    return isMeant
  })
  // Measures at focus, because the column or the picture may have changed since the last stay.
  const begin = () => {
    const widthAt = resizerOf(frame.current!)
    series.current = { hasBegun: false }
    // A distance of 0 gives the present width within the limits, and an infinite one gives the
    // full room.
    setRange({ now: widthAt(0), most: widthAt(Number.POSITIVE_INFINITY) })
  }
  const onKeyDown = (event: KeyboardEvent) => {
    const step = WIDTH_STEPS[event.key]
    // Keys outside the table give undefined and fall through to the branches below.
    if (step) {
      // The upper limit is applied last, so it wins in a column narrower than the least width.
      // From 300 with room for 640, ArrowRight gives 310, PageDown 200, Home 80 and End 640.
      const now = Math.min(range.most, Math.max(LEAST_WIDTH, range.now + step))
      // Later steps count from this number, as the frame is not measured again during the stay.
      setRange({ ...range, now })
      onChange(now, series.current)
    } else if (event.key === 'Escape' || event.key === 'Enter') editor.view.focus()
    else return
    // Reached only by the keys handled above. They must neither scroll the page nor reach handlers
    // further up.
    event.preventDefault()
    event.stopPropagation()
  }
  return (
    <span
      ref={slider}
      role="slider"
      tabIndex={-1}
      className="image-corner"
      data-corner="br"
      aria-label={t('editor.image.width')}
      aria-valuemin={LEAST_WIDTH}
      aria-valuemax={range.most}
      aria-valuenow={range.now}
      onFocus={begin}
      onKeyDown={onKeyDown}
    />
  )
}
