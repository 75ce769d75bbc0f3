import { Select as Primitive } from '@base-ui/react/select'
import { mergeClassNames } from '../class-names'
import { Glyph } from '../glyph'
import { withPressBeside } from '../menus/press-beside-menu'
import { type PartProps, type Placement, part } from '../part'

export const Select = <Value, Multiple extends boolean | undefined = false>({
  onOpenChange,
  ...props
}: Primitive.Root.Props<Value, Multiple>) => (
  <Primitive.Root onOpenChange={withPressBeside(onOpenChange)} {...props} />
)
export const SelectValue = part(
  Primitive.Value,
  'select-value',
  'min-w-0 flex-1 truncate text-start',
)

interface TriggerProps extends PartProps<typeof Primitive.Trigger> {
  size?: 'default' | 'sm'
  withoutChevron?: boolean
}

export const SelectTrigger = ({
  size = 'default',
  withoutChevron = false,
  className,
  children,
  ...props
}: TriggerProps) => (
  <Primitive.Trigger
    data-slot="select-trigger"
    data-size={size}
    className={mergeClassNames('field select-trigger', className)}
    {...props}
  >
    {children}
    {!withoutChevron && (
      <Primitive.Icon className="text-muted-foreground">
        <Glyph name="chevronDown" />
      </Primitive.Icon>
    )}
  </Primitive.Trigger>
)

interface ContentProps extends PartProps<typeof Primitive.Popup>, Placement {
  alignItemWithTrigger?: boolean
}

export const SelectContent = ({
  side = 'bottom',
  sideOffset = 4,
  align = 'center',
  alignOffset = 0,
  alignItemWithTrigger = true,
  className,
  children,
  ...props
}: ContentProps) => (
  <Primitive.Portal>
    <Primitive.Positioner
      {...{ side, sideOffset, align, alignOffset, alignItemWithTrigger }}
      className="hides-with-anchor"
    >
      <Primitive.Popup
        data-slot="select-content"
        data-align-trigger={alignItemWithTrigger}
        className={mergeClassNames('popup select-content', className)}
        {...props}
      >
        <SelectScrollButtonUp />
        <Primitive.List className="select-list">{children}</Primitive.List>
        <SelectScrollButtonDown />
      </Primitive.Popup>
    </Primitive.Positioner>
  </Primitive.Portal>
)

export const SelectItem = ({ className, children, ...props }: PartProps<typeof Primitive.Item>) => (
  <Primitive.Item
    data-slot="select-item"
    className={mergeClassNames('menu-item menu-item-marked', className)}
    {...props}
  >
    <Primitive.ItemText className="flex min-w-0 flex-1 items-center gap-2">
      {children}
    </Primitive.ItemText>
    <Primitive.ItemIndicator className="menu-mark">
      <Glyph name="check" />
    </Primitive.ItemIndicator>
  </Primitive.Item>
)

export const SelectScrollButtonUp = (props: PartProps<typeof Primitive.ScrollUpArrow>) => (
  <Primitive.ScrollUpArrow
    data-slot="select-scroll-up-button"
    className="select-scroll-button top-0"
    {...props}
  >
    <Glyph name="chevronUp" />
  </Primitive.ScrollUpArrow>
)

export const SelectScrollButtonDown = (props: PartProps<typeof Primitive.ScrollDownArrow>) => (
  <Primitive.ScrollDownArrow
    data-slot="select-scroll-down-button"
    className="select-scroll-button bottom-0"
    {...props}
  >
    <Glyph name="chevronDown" />
  </Primitive.ScrollDownArrow>
)
