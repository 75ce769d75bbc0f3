/*
 * Shows the children in full or a clamped preview, with a button to switch when the preview takes
 * more than `lines` lines. The length is measured on a separate ruler, so it does not depend on
 * which of the two is showing. The caller holds `expanded`; just the overflow is kept here.
 */
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type ReactNode, useEffectEvent, useId, useLayoutEffect, useRef, useState } from 'react'

type ExpandableContentProps = {
  readonly preview: string
  readonly lines: number
  readonly expanded: boolean
  readonly onExpandedChange: (expanded: boolean) => void
  readonly children: ReactNode
}

/** A clamped preview, or the full content. Content that fits is always shown in full. */
export function ExpandableContent({
  preview,
  lines,
  expanded,
  onExpandedChange,
  children,
}: ExpandableContentProps) {
  const { t } = useTranslation()
  const bodyId = useId()
  const body = useRef<HTMLDivElement>(null)
  const ruler = useRef<HTMLParagraphElement>(null)
  const [overflows, setOverflows] = useState(false)

  // An effect event sees the current `lines` and `overflows`, although the effect below runs once.
  const measure = useEffectEvent(() => {
    // The tolerance absorbs rounding: three lines of 19.6px measure 59px, or 3.01 lines, and still
    // fit.
    const isLong = ruler.current !== null && countLines(ruler.current) > lines + 0.1
    // Content that exceeds the limit while typing must not collapse around the caret.
    if (isLong && !overflows && body.current?.contains(document.activeElement)) {
      onExpandedChange(true)
    }
    setOverflows(isLong)
  })
  // Measures before the first paint, so long content does not flash open; the observer repeats it
  // when the ruler's size changes.
  useLayoutEffect(() => {
    measure()
    const observer = new ResizeObserver(() => measure())
    if (ruler.current) observer.observe(ruler.current)
    return () => observer.disconnect()
  }, [])

  const isOpen = expanded || !overflows
  return (
    <div className="expandable" data-state={isOpen ? 'expanded' : 'collapsed'}>
      <div className="expandable-ruler" aria-hidden="true">
        <p ref={ruler} data-text={preview} />
      </div>
      <div ref={body} id={bodyId}>
        {isOpen ? (
          children
        ) : (
          <p className="line-clamp-1 whitespace-pre-line" style={{ WebkitLineClamp: lines }}>
            {preview}
          </p>
        )}
      </div>
      {overflows && (
        <Button
          variant="link"
          size="xs"
          className="h-5 p-0 font-normal text-muted-foreground no-underline hover:underline"
          aria-expanded={isOpen}
          aria-controls={bodyId}
          onClick={() => onExpandedChange(!isOpen)}
        >
          {t(isOpen ? 'common.shared.showLess' : 'common.shared.showMore')}
        </Button>
      )}
    </div>
  )
}

/**
 * Needs a line height in pixels: "normal" would give NaN, and no content would count as long.
 */
const countLines = (element: HTMLElement) =>
  element.offsetHeight / Number.parseFloat(getComputedStyle(element).lineHeight)
