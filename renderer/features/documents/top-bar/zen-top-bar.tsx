/*
 * Renders the zen mode bar: save status, then name and word count, then the caller's actions, the
 * exit button and the window controls. It keeps no state of its own: leaving is up to `onExit`,
 * and the save status is looked up by key.
 */
import ArrowShrink01Icon from '@hugeicons/core-free-icons/ArrowShrink01Icon'
import { useTranslation } from '@pages/foundation/texts/translate'
import { WindowControls } from '@pages/workspace/window/window-controls'
import type { ReactNode } from 'react'
import { IconAction } from './icon-action'
import { EditorSaveStatus } from './save-status'
import './top-bar.css'

type ZenTopBarProps = {
  /**
   * Cut off when too long, with the full text kept in the `title` attribute.
   */
  readonly name: string
  /**
   * Passed to the translation as `count`, so the wording can follow the number.
   */
  readonly wordCount: number
  /**
   * Has to be the key the document's saves are registered under, since both the status and a retry
   * go by it.
   */
  readonly saveKey: string
  /**
   * Null leaves the time out.
   */
  readonly updatedAt: Date | string | null
  readonly actions: ReactNode
  readonly onExit: () => void
}

/** The bar above a text in zen mode. */
export function ZenTopBar({
  name,
  wordCount,
  saveKey,
  updatedAt,
  actions,
  onExit,
}: ZenTopBarProps) {
  const { t } = useTranslation()
  return (
    <header className="document-top-bar">
      <div className="zen-top-bar" data-bar="" data-platform={window.api.platform}>
        <EditorSaveStatus saveKey={saveKey} updatedAt={updatedAt} />
        <div className="flex min-w-0 items-baseline gap-3">
          <h1 className="truncate font-serif text-base font-medium text-foreground" title={name}>
            {name}
          </h1>
          <span className="flex-none text-xs tabular-nums">
            {t('common.count.words', { count: wordCount })}
          </span>
        </div>
        <div className="flex items-center justify-end">
          {actions}
          <IconAction
            icon={ArrowShrink01Icon}
            aria-label={t('topbarSettings.tooltips.exitZenMode')}
            onClick={onExit}
          />
          <WindowControls />
        </div>
      </div>
    </header>
  )
}
