import { useEditorSavesHeld } from '@pages/foundation/saves/use-editor-saves'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type ReactNode, useLayoutEffect, useRef } from 'react'

/** Dialogs and popovers are portalled into the body, and notes are written in them too. */
const findPopupsBeside = (content: HTMLElement) =>
  [...document.body.querySelectorAll<HTMLElement>(':scope > *')].filter(
    element => !element.inert && !element.contains(content),
  )

/**
 * Blocks typing in the whole window while the database is being replaced: what would be written then
 * could be stored nowhere. Afterwards the writer goes on at the same place.
 */
export function SavesHeldCover({ children }: { readonly children: ReactNode }) {
  const { t } = useTranslation()
  const isHeld = useEditorSavesHeld()
  const content = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (!isHeld || !content.current) return
    const focused = document.activeElement
    const closed = [content.current, ...findPopupsBeside(content.current)]
    for (const element of closed) element.inert = true
    return () => {
      for (const element of closed) element.inert = false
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
