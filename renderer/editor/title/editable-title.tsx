import { Button } from '@pages/foundation/kit/button'
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/dropdown-menu'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useSaveOnLeave } from '@pages/foundation/saves/use-save-on-close'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type CSSProperties, Fragment, type KeyboardEvent, type ReactNode, useRef } from 'react'
import './editable-title.css'

export type TitleAction = {
  readonly label: string
  readonly onSelect: () => void
  readonly disabled?: boolean
  readonly separatorBefore?: boolean
}

type Props = {
  readonly title: string
  /** A promise of false says that the title could not be stored. */
  readonly onTitleChange: (title: string) => unknown
  readonly entityType: 'segment' | 'concept' | 'folder'
  readonly readonly?: boolean
  readonly className?: string
  readonly titleClassName?: string
  readonly titleStyle?: CSSProperties
  readonly actionMenuItems?: readonly TitleAction[]
  /** What stands below the title, such as its tags. */
  readonly children?: ReactNode
}

/** The name of an entity as a large heading that is edited in its place. */
export function EditableTitle({
  title,
  onTitleChange,
  entityType,
  readonly = false,
  className,
  titleClassName,
  titleStyle,
  actionMenuItems = [],
  children,
}: Props) {
  const { t } = useTranslation()
  const heading = useRef<HTMLHeadingElement>(null)
  const isSegment = entityType === 'segment'

  const confirm = () => {
    const typed = heading.current?.textContent?.trim() ?? ''
    if (typed && typed !== title) return onTitleChange(typed)
    if (heading.current) heading.current.textContent = title
    return undefined
  }
  useSaveOnLeave(() => document.activeElement === heading.current && confirm())
  const handleKey = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing) return
    if (event.key !== 'Enter' && event.key !== 'Escape') return
    event.preventDefault()
    if (event.key === 'Escape' && heading.current) heading.current.textContent = title
    heading.current?.blur()
  }
  return (
    <div className={mergeClassNames('editable-title', className)}>
      <div className="editable-title-row">
        <h1
          // a new name is a new element: what was typed in the old one is not React's
          key={title}
          ref={heading}
          role={readonly ? undefined : 'textbox'}
          aria-label={t('editableTitle.ariaLabel', { entityType })}
          contentEditable={readonly ? undefined : 'plaintext-only'}
          suppressContentEditableWarning
          className={titleClassName}
          style={titleStyle}
          data-tutorial={isSegment ? 'segment-title' : undefined}
          onBlur={confirm}
          onKeyDown={handleKey}
        >
          {title}
        </h1>
        {!readonly && actionMenuItems.length > 0 && (
          <DropdownMenu modal={false}>
            <DropdownMenuTrigger
              render={
                <Button
                  variant="ghost"
                  size="iconSm"
                  aria-label={t('editableTitle.actionsAriaLabel')}
                />
              }
            >
              <Glyph name="plus" />
            </DropdownMenuTrigger>
            <DropdownMenuContent align="start">
              {actionMenuItems.map(({ label, onSelect, disabled, separatorBefore }) => (
                <Fragment key={label}>
                  {separatorBefore && <DropdownMenuSeparator />}
                  <DropdownMenuItem closeOnClick={false} disabled={disabled} onClick={onSelect}>
                    {label}
                  </DropdownMenuItem>
                </Fragment>
              ))}
            </DropdownMenuContent>
          </DropdownMenu>
        )}
      </div>
      {children && <div data-tutorial={isSegment ? 'segment-tags' : undefined}>{children}</div>}
    </div>
  )
}
