import {
  Dialog,
  DialogContent,
  DialogTitle,
  DialogTrigger,
} from '@pages/foundation/kit/popups/dialog'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactElement, RefObject } from 'react'
import { type ImageSelection, ImageSelector } from './image-selector'

type ImageSelectorDialogProps = ImageSelection & {
  readonly open: boolean
  readonly onOpenChange: (open: boolean) => void
  /** The element that opens it. */
  readonly children?: ReactElement
  /** Fills the window in place of standing beside an element. */
  readonly useDialog?: boolean
  readonly anchor?: Element | RefObject<Element | null> | null
}

/** Where the writer chooses from the project's images, or brings in new ones. */
export function ImageSelectorDialog({
  open,
  onOpenChange,
  children,
  useDialog = false,
  anchor,
  ...selection
}: ImageSelectorDialogProps) {
  const { t } = useTranslation()
  const selector = <ImageSelector {...selection} onClose={() => onOpenChange(false)} />
  if (useDialog) {
    return (
      <Dialog open={open} onOpenChange={onOpenChange}>
        {children && <DialogTrigger render={children} />}
        <DialogContent showClose={false} className="flex h-[85vh] w-[90vw] max-w-5xl flex-col">
          <DialogTitle className="sr-only">{t('common.gallery')}</DialogTitle>
          {selector}
        </DialogContent>
      </Dialog>
    )
  }
  return (
    <Popover open={open} onOpenChange={onOpenChange}>
      {children && <PopoverTrigger render={children} />}
      <PopoverContent
        side="top"
        align="start"
        sideOffset={8}
        collisionPadding={16}
        anchor={anchor}
        aria-label={t('common.gallery')}
        className="h-128 w-128 p-3"
      >
        {selector}
      </PopoverContent>
    </Popover>
  )
}
