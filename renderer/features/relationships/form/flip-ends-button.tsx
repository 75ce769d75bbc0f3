import ArrowDataTransferVerticalIcon from '@hugeicons/core-free-icons/ArrowDataTransferVerticalIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'

/** A type reads in one direction: “lies in” would be untrue the other way round. */
export function FlipEndsButton({ onClick }: { readonly onClick: () => void }) {
  const { t } = useTranslation()
  return (
    <Button
      variant="outline"
      size="icon"
      tooltip={t('relationships.editor.flipSourceTarget')}
      onClick={onClick}
    >
      <LineIcon icon={ArrowDataTransferVerticalIcon} />
    </Button>
  )
}
