import { useRender } from '@base-ui/react/use-render'
import type { ReactNode } from 'react'
import { mergeClassNames } from '../kit/class-names'
import { SwitchMark } from '../kit/fields/switch'
import { Glyph } from '../kit/glyph'
import { Tooltip, TooltipContent, TooltipTrigger } from '../kit/popups/tooltip'

interface IconListItemProps extends Omit<useRender.ComponentProps<'button'>, 'className'> {
  /** Drawn at 16 px. */
  icon?: ReactNode
  /** The current choice. */
  active?: boolean
  showActiveCheck?: boolean
  withChevron?: boolean
  /** Makes the row a switch and shows its state. */
  switchChecked?: boolean
  /** Stands at the end of the row when no mark of its own does. */
  trailing?: ReactNode
  tooltip?: ReactNode
  className?: string
}

/** A row of a list or menu: an icon, one line of text, and a mark at its end. */
export const IconListItem = ({
  icon,
  active = false,
  showActiveCheck = false,
  withChevron = false,
  switchChecked,
  trailing,
  tooltip,
  className,
  render,
  children,
  ...props
}: IconListItemProps) => {
  const mark = endMark({ active, showActiveCheck, withChevron, switchChecked, trailing })
  const row = useRender({
    defaultTagName: 'button',
    render,
    props: {
      ...(!render && { type: 'button' }),
      'data-slot': 'icon-list-item',
      'data-active': active || undefined,
      'data-checked': switchChecked || undefined,
      'aria-checked': switchChecked,
      className: mergeClassNames(
        'menu-item',
        // of a list's options only one is lit, and the pointer chooses it by moving
        props.role !== 'option' && 'not-data-active:hover:bg-(--wash)',
        'disabled:pointer-events-none disabled:opacity-50',
        className,
      ),
      ...props,
      children: (
        <>
          {icon && (
            <span className="grid size-5.5 flex-none place-items-center [&_svg]:size-4">
              {icon}
            </span>
          )}
          <span className="min-w-0 flex-1 truncate">{children}</span>
          {mark}
        </>
      ),
    },
  })
  if (!tooltip) return row
  return (
    <Tooltip>
      <TooltipTrigger render={row} />
      <TooltipContent side="right" className="max-w-56 text-xs">
        {tooltip}
      </TooltipContent>
    </Tooltip>
  )
}
IconListItem.displayName = 'IconListItem'

type Marks = Pick<
  IconListItemProps,
  'active' | 'showActiveCheck' | 'withChevron' | 'switchChecked' | 'trailing'
>

/** A row has one mark. */
function endMark({ active, showActiveCheck, withChevron, switchChecked, trailing }: Marks) {
  if (switchChecked !== undefined) return <SwitchMark />
  if (showActiveCheck) return <Glyph name="check" size={12} className={active ? '' : 'invisible'} />
  if (withChevron) return <Glyph name="chevronRight" size={12} className="opacity-50" />
  return trailing
}

interface CreateListItemProps {
  label: ReactNode
  onClick: () => void
}

/** The row that adds something, or shows more. */
export const CreateListItem = ({ label, onClick }: CreateListItemProps) => (
  <IconListItem icon={<Glyph name="plus" />} onClick={onClick}>
    {label}
  </IconListItem>
)
