import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type KeyboardEvent, useEffect, useId, useRef, useState } from 'react'
import { MARKER_LENGTH, markerLength } from './outline-markers'
import './outline.css'

export type OutlineHeading = { readonly text: string; readonly level: number }

type Props = {
  readonly headings: readonly OutlineHeading[]
  readonly activeIndex: number
  readonly onNavigate: (index: number) => void
  readonly getPreviewText: (index: number) => string
  readonly className?: string
  readonly label?: string
}

type Card = { readonly top: number; readonly title: string; readonly text: string }

const HIDE_AFTER_MS = 120

/** A narrow column of marks, one for each heading. Pointing at a mark shows its heading. */
export function DocumentOutlinePanel({
  headings,
  activeIndex,
  onNavigate,
  getPreviewText,
  className,
  label,
}: Props) {
  const { t } = useTranslation()
  const cardId = useId()
  const list = useRef<HTMLUListElement>(null)
  const hideTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [hovered, setHovered] = useState<number | null>(null)
  const [card, setCard] = useState<Card>({ top: 0, title: '', text: '' })
  useEffect(() => () => clearTimeout(hideTimer.current), [])

  // the column has no scroll bar, and scrolls along with the text
  useEffect(() => {
    const markers = list.current
    const marker = markers?.children[activeIndex] as HTMLElement | undefined
    if (markers && marker) markers.scrollTop = marker.offsetTop - markers.clientHeight / 2
  }, [activeIndex])

  const topOf = (index: number) => {
    const marker = list.current?.children[index] as HTMLElement | undefined
    if (!list.current || !marker) return 0
    return marker.offsetTop - list.current.scrollTop + marker.offsetHeight / 2
  }
  const show = (index: number) => {
    clearTimeout(hideTimer.current)
    setHovered(index)
    setCard({ top: topOf(index), title: headings[index]!.text, text: getPreviewText(index) })
  }
  const hide = () => {
    clearTimeout(hideTimer.current)
    setHovered(null)
  }
  const hideSoon = () => {
    clearTimeout(hideTimer.current)
    hideTimer.current = setTimeout(hide, HIDE_AFTER_MS)
  }
  const handleKey = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || hovered === null) return
    event.stopPropagation()
    hide()
  }

  return (
    <nav
      aria-label={label ?? t('editor.documentOutline.title')}
      className={mergeClassNames('outline-panel', className)}
      onPointerEnter={() => clearTimeout(hideTimer.current)}
      onPointerLeave={hideSoon}
      onBlur={event => {
        if (!event.currentTarget.contains(event.relatedTarget)) hideSoon()
      }}
      onKeyDown={handleKey}
    >
      <ul
        ref={list}
        className="outline-markers"
        onScroll={() => hovered !== null && setCard({ ...card, top: topOf(hovered) })}
      >
        {headings.map((heading, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: headings are known by their place alone
          <li key={index}>
            <button
              type="button"
              className="outline-marker"
              aria-label={t('editor.documentOutline.goTo', { heading: heading.text })}
              aria-current={index === activeIndex ? 'location' : undefined}
              aria-describedby={index === hovered ? cardId : undefined}
              data-hovered={index === hovered || undefined}
              onPointerEnter={() => show(index)}
              onFocus={() => show(index)}
              onClick={() => onNavigate(index)}
            >
              <span
                style={{
                  width: markerLength(
                    heading.level,
                    hovered === null ? null : Math.abs(index - hovered),
                  ),
                }}
              />
            </button>
          </li>
        ))}
      </ul>
      <div
        id={cardId}
        role="tooltip"
        aria-hidden={hovered === null}
        className="outline-card popup"
        data-shown={hovered !== null || undefined}
        style={{ top: card.top, left: MARKER_LENGTH + 12 }}
      >
        <p className="truncate font-semibold">{card.title}</p>
        {card.text && <p className="line-clamp-4 text-muted-foreground">{card.text}</p>}
      </div>
    </nav>
  )
}
