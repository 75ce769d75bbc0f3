import type { ReactNode } from 'react'
import { Button } from '../button'
import { mergeClassNames } from '../class-names'

interface IconToggleButtonProps {
  label: string
  pressed: boolean
  className?: string
  children: ReactNode
  onClick: () => void
}

export const IconToggleButton = ({
  label,
  pressed,
  className,
  children,
  onClick,
}: IconToggleButtonProps) => (
  <Button
    variant="ghost"
    size="icon"
    tooltip={label}
    aria-pressed={pressed}
    className={mergeClassNames(
      'aria-pressed:bg-accent aria-pressed:text-accent-foreground',
      className,
    )}
    onClick={onClick}
  >
    {children}
  </Button>
)

interface IconToggleGridProps<Item extends string> {
  items: readonly Item[]
  selected: Item | null | undefined
  label?: string
  getLabel: (item: Item) => string
  renderItem: (item: Item) => ReactNode
  /** Stands before the items. */
  leading?: ReactNode
  className?: string
  cellClassName?: string
  onSelect: (item: Item) => void
}

export const IconToggleGrid = <Item extends string>({
  items,
  selected,
  label,
  getLabel,
  renderItem,
  leading,
  className,
  cellClassName,
  onSelect,
}: IconToggleGridProps<Item>) => (
  <div
    {...(label && { role: 'group', 'aria-label': label })}
    className={mergeClassNames('grid grid-cols-8 justify-items-center gap-1', className)}
  >
    {leading}
    {items.map(item => (
      <IconToggleButton
        key={item}
        label={getLabel(item)}
        pressed={item === selected}
        className={cellClassName}
        onClick={() => onSelect(item)}
      >
        {renderItem(item)}
      </IconToggleButton>
    ))}
  </div>
)
