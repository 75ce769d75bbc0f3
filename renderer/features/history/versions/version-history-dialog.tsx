import HistoryIcon from '@hugeicons/core-free-icons/HistoryIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import { toast } from '@pages/foundation/kit/popups/toast'
import { waitForEditorSave } from '@pages/foundation/saves/wait-for-saves'
import { useTranslation } from '@pages/foundation/texts/translate'
import { unlessEscaped } from '@pages/workspace/escape-to-cancel'
import type { DocumentKind } from '@shared/content/rich-content'
import { memo, Suspense, useState } from 'react'
import type { VersionHistoryPanelProps } from './version-history-panel'

const Panel = onDemand(
  () => import('./version-history-panel'),
  module => module.VersionHistoryPanel,
)

type Props = Omit<VersionHistoryPanelProps, 'onClose'> & { readonly saveKey: string }

/** The History button of a document, and the dialog that it opens. */
export function VersionHistoryDialog({ saveKey, ...props }: Props) {
  const [isOpen, setOpen] = useState(false)
  const close = () => setOpen(false)
  return (
    <>
      <HistoryButton type={props.owner.type} saveKey={saveKey} setOpen={setOpen} />
      {isOpen && (
        <Suspense>
          <Panel {...props} onClose={close} />
        </Suspense>
      )}
    </>
  )
}

type ButtonProps = {
  readonly type: DocumentKind
  readonly saveKey: string
  readonly setOpen: (isOpen: boolean) => void
}

/** Memoized: the bar that holds it re-renders with each save. */
const HistoryButton = memo(function HistoryButton({ type, saveKey, setOpen }: ButtonProps) {
  const { t } = useTranslation()
  const open = async () => {
    const result = await unlessEscaped(waitForEditorSave(saveKey))
    if (result === 'saved') setOpen(true)
    else if (result) toast.error(t('versionHistory.saveBeforeOpening'))
  }
  return (
    <Button
      variant="ghost"
      size="iconSm"
      tooltip={t('versionHistory.title')}
      tooltipPosition="bottom"
      data-tutorial={`${type}-versions`}
      onPointerEnter={Panel.preload}
      onFocus={Panel.preload}
      onClick={open}
    >
      <LineIcon icon={HistoryIcon} />
    </Button>
  )
})
