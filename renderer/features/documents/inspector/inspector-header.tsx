/*
 * Draws the inspector's header around the content it is given, and ends it with a close button
 * when `InspectorCloseContext` provides a way to close.
 */
import SidebarRightIcon from '@hugeicons/core-free-icons/SidebarRightIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type ReactNode, useContext } from 'react'
import { InspectorCloseContext } from './inspector-close-context'

export function InspectorHeader({ children }: { readonly children: ReactNode }) {
  const { t } = useTranslation()
  // Null is the context's default, so without a provider above it the header shows its children
  // alone.
  const close = useContext(InspectorCloseContext)
  return (
    <header className="inspector-header">
      {children}
      {close && (
        <Button
          variant="ghost"
          size="iconSm"
          className="ms-auto"
          tooltip={t('common.editorSave.closeInspector')}
          tooltipPosition="bottom"
          onClick={close}
        >
          <LineIcon icon={SidebarRightIcon} />
        </Button>
      )}
    </header>
  )
}
