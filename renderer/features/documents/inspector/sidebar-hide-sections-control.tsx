import ViewIcon from '@hugeicons/core-free-icons/ViewIcon'
import ViewOffIcon from '@hugeicons/core-free-icons/ViewOffIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  Popover,
  PopoverContent,
  PopoverTitle,
  PopoverTrigger,
} from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useRef } from 'react'

type SidebarHideSectionsControlProps = {
  /** Whether the writer is choosing what to hide. */
  readonly editing: boolean
  readonly setEditing: (isEditing: boolean) => void
  readonly selectedCount: number
  readonly hidden: readonly string[]
  readonly labels: Readonly<Record<string, string>>
  readonly onConfirm: () => void
  readonly onCancel: () => void
  readonly onUnhide: (section: string) => void
}

/** Lets the writer hide sections of an inspector, and bring hidden ones back. */
export function SidebarHideSectionsControl({
  editing,
  setEditing,
  selectedCount,
  hidden,
  labels,
  onConfirm,
  onCancel,
  onUnhide,
}: SidebarHideSectionsControlProps) {
  const { t } = useTranslation()
  const trigger = useRef<HTMLButtonElement>(null)
  const endWith = (decide: () => void) => () => {
    decide()
    setEditing(false)
    // The popover does not restore the focus after a click on a section.
    trigger.current?.focus()
  }
  const cancel = endWith(onCancel)
  const confirm = endWith(onConfirm)
  return (
    <Popover
      open={editing}
      onOpenChange={(isOpen, { reason, cancel: refuse }) => {
        if (isOpen) setEditing(true)
        else if (reason === 'escape-key') cancel()
        // Sections are clicked outside the popover, which must not close it.
        else refuse()
      }}
    >
      <PopoverTrigger
        ref={trigger}
        render={<Button variant="ghost" size="xs" className="font-normal" />}
      >
        <LineIcon icon={ViewOffIcon} size={14} />
        {t('sidebar.visibility.hideSections')}
      </PopoverTrigger>
      <PopoverContent side="top" align="start" className="w-64">
        <header className="flex items-center justify-between">
          <PopoverTitle className="font-semibold">
            {t('sidebar.visibility.hiddenSections')}
          </PopoverTitle>
          <Button variant="ghost" size="iconXs" aria-label={t('common.cancel')} onClick={cancel}>
            <Glyph name="cross" size={12} />
          </Button>
        </header>
        {hidden.length === 0 && (
          <p className="text-muted-foreground">{t('sidebar.visibility.noneHidden')}</p>
        )}
        {hidden.length > 0 && (
          <ul>
            {hidden.map(section => {
              const label = labels[section] ?? section
              return (
                <li key={section} className="flex h-7 items-center justify-between">
                  {label}
                  <Button
                    variant="ghost"
                    size="iconXs"
                    tooltip={t('sidebar.visibility.unhideSection', { section: label })}
                    onClick={() => onUnhide(section)}
                  >
                    <LineIcon icon={ViewIcon} size={14} />
                  </Button>
                </li>
              )
            })}
          </ul>
        )}
        <footer className="flex justify-end gap-2">
          <Button variant="ghost" size="sm" onClick={cancel}>
            {t('common.cancel')}
          </Button>
          <Button size="sm" disabled={selectedCount === 0} onClick={confirm}>
            {t('sidebar.visibility.confirmHide', { count: selectedCount })}
          </Button>
        </footer>
      </PopoverContent>
    </Popover>
  )
}
