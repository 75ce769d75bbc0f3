/*
 * An icon button whose translated label serves as both tooltip and accessible name. The caller's
 * props are spread last, so they can replace the variant, the size or the label as well as add the
 * click handler.
 */
import FolderOpenIcon from '@hugeicons/core-free-icons/FolderOpenIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import { Button, type ButtonProps } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'

export function ShowFolderButton(props: ButtonProps) {
  const { t } = useTranslation()
  const label = t('common.shared.showFolder')
  return (
    <Button variant="outline" size="icon" tooltip={label} aria-label={label} {...props}>
      <HugeiconsIcon icon={FolderOpenIcon} size={16} strokeWidth={1.5} aria-hidden="true" />
    </Button>
  )
}
