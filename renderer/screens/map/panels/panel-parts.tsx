import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import LayerBringForwardIcon from '@hugeicons/core-free-icons/LayerBringForwardIcon'
import LayerBringToFrontIcon from '@hugeicons/core-free-icons/LayerBringToFrontIcon'
import LayerSendBackwardIcon from '@hugeicons/core-free-icons/LayerSendBackwardIcon'
import LayerSendToBackIcon from '@hugeicons/core-free-icons/LayerSendToBackIcon'
import type { IconSvgElement } from '@hugeicons/react'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button, type ButtonProps } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactNode } from 'react'
import { useMapEditor, useMapState } from '../editing/map-editor'
import { deleteSelection, reorderElement } from '../editing/selection-edits'

type SectionProps = {
  readonly title: string
  readonly actions?: ReactNode
  readonly children?: ReactNode
}

export const PanelSection = ({ title, actions, children }: SectionProps) => (
  <section aria-label={title} className="grid grid-cols-1 gap-2 not-first:mt-5">
    <div className="flex h-7 items-center">
      <h2 className="flex-1 truncate font-semibold">{title}</h2>
      <div className="-me-1 flex">{actions}</div>
    </div>
    {children}
  </section>
)

export const Hint = ({ children }: { readonly children: ReactNode }) => (
  <p className="text-xs text-pretty text-muted-foreground">{children}</p>
)

export const IconButton = ({ icon, ...props }: ButtonProps & { readonly icon: IconSvgElement }) => (
  <Button variant="ghost" size="iconSm" {...props}>
    <LineIcon icon={icon} />
  </Button>
)

export function DeleteSelectionButton({ label }: { readonly label?: string }) {
  const { t } = useTranslation()
  const editor = useMapEditor()
  return (
    <IconButton
      icon={Delete02Icon}
      tooltip={label ?? t('common.delete')}
      onClick={() => deleteSelection(editor)}
    />
  )
}

const ORDER_ACTIONS = [
  ['sendToBack', LayerSendToBackIcon, 0],
  ['sendBackward', LayerSendBackwardIcon, 0],
  ['bringForward', LayerBringForwardIcon, -1],
  ['bringToFront', LayerBringToFrontIcon, -1],
] as const

type OrderButtonsProps = { readonly layer: 'icons' | 'regions'; readonly id: string }

export function OrderButtons({ layer, id }: OrderButtonsProps) {
  const { t } = useTranslation()
  const { document } = useMapEditor()
  const elements = useMapState(({ layers }) => layers[layer])
  return ORDER_ACTIONS.map(([action, icon, end]) => (
    <IconButton
      key={action}
      icon={icon}
      tooltip={t(`mapTools.order.${action}`)}
      disabled={elements.at(end)?.id === id}
      onClick={() => document.edit(reorderElement(layer, id, action))}
    />
  ))
}
