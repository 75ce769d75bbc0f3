import { useEditorSavesHeld } from '@pages/foundation/saves/use-editor-saves'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type ReactNode, useLayoutEffect, useRef } from 'react'

/**
 * Closes the window to typing while the database is being replaced: what would be written then could
 * be stored nowhere. Afterwards the writer goes on at the same place.
 */
export function SavesHeldCover({ children }: { readonly children: ReactNode }) {
  const { t } = useTranslation()
  const isHeld = useEditorSavesHeld()
  const content = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (!isHeld || !content.current) return
    const focused = document.activeElement
    content.current.inert = true
    return () => {
      if (content.current) content.current.inert = false
      if (focused instanceof HTMLElement && focused.isConnected) focused.focus()
    }
  }, [isHeld])
  return (
    <div className="relative min-h-0 flex-1">
      <div ref={content} className="size-full">
        {children}
      </div>
      {isHeld && (
        <div role="status" className="saves-held-cover">
          {t('common.loading')}
        </div>
      )}
    </div>
  )
}
