import { useSaveOnLeave } from '@pages/foundation/saves/use-save-on-close'
import { useTranslation } from '@pages/foundation/texts/translate'
import { leaveName } from '@pages/workspace/names/inline-edit-input'
import { type KeyboardEvent, type ReactNode, useLayoutEffect, useRef } from 'react'
import './editable-title.css'

type Props = {
  readonly title: string
  /** A promise of false says that the title could not be stored. */
  readonly onTitleChange: (title: string) => unknown
  readonly entityType: 'segment' | 'concept' | 'folder'
  /** What stands below the title, such as its tags. */
  readonly children?: ReactNode
}

/** The name of an entity as a large heading that is edited in its place. */
export function EditableTitle({ title, onTitleChange, entityType, children }: Props) {
  const { t } = useTranslation()
  const heading = useRef<HTMLDivElement>(null)
  const isTyping = useRef(false)
  const isSegment = entityType === 'segment'

  // Not rendered by React: a name from elsewhere would take away what is being typed.
  useLayoutEffect(() => {
    const field = heading.current!
    if (!isTyping.current && field.textContent !== title) field.textContent = title
  }, [title])
  const confirm = () => {
    const typed = heading.current?.textContent?.trim() ?? ''
    if (typed && typed !== title) return onTitleChange(typed)
    if (heading.current) heading.current.textContent = title
    return undefined
  }
  useSaveOnLeave(() => document.activeElement === heading.current && confirm())
  const handleKey = (event: KeyboardEvent<HTMLElement>) => {
    if (event.nativeEvent.isComposing) return
    if (event.key !== 'Enter' && event.key !== 'Escape') return
    event.preventDefault()
    if (event.key === 'Escape' && heading.current) heading.current.textContent = title
    leaveName(event.currentTarget)
  }
  return (
    <div>
      {/* biome-ignore lint/a11y/useSemanticElements: a field of one line would not wrap a long title */}
      <div
        ref={heading}
        role="textbox"
        tabIndex={0}
        aria-label={t('editableTitle.ariaLabel', { entityType })}
        contentEditable="plaintext-only"
        className="editable-title"
        data-tutorial={isSegment ? 'segment-title' : undefined}
        onInput={() => {
          isTyping.current = true
        }}
        onBlur={() => {
          isTyping.current = false
          void confirm()
        }}
        onKeyDown={handleKey}
      />
      {children && <div data-tutorial={isSegment ? 'segment-tags' : undefined}>{children}</div>}
    </div>
  )
}
