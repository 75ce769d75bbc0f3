import { Combobox as Primitive } from '@base-ui/react/combobox'
import { useTranslation } from '../../texts/translate'
import { mergeClassNames } from '../class-names'
import { Glyph } from '../glyph'
import { type PartProps, type Placement, part } from '../part'
import { InputGroup, InputGroupAddon, InputGroupButton } from './input-group'

export const Combobox = Primitive.Root
export const ComboboxValue = Primitive.Value

export const ComboboxList = part(Primitive.List, 'combobox-list', 'combobox-list')
export const ComboboxChipInput = part(Primitive.Input, 'combobox-chip-input', 'field-control')
export const ComboboxChips = part(Primitive.Chips, 'combobox-chips', 'field chips')

export const ComboboxTrigger = ({ children, ...props }: PartProps<typeof Primitive.Trigger>) => (
  <Primitive.Trigger data-slot="combobox-trigger" {...props}>
    {children}
    <Glyph name="chevronDown" className="text-muted-foreground" />
  </Primitive.Trigger>
)

export const ComboboxClearButton = (props: PartProps<typeof Primitive.Clear>) => (
  <Primitive.Clear
    data-slot="combobox-clear"
    render={<InputGroupButton size="icon-xs" />}
    {...props}
  >
    <Glyph name="cross" size={14} />
  </Primitive.Clear>
)

interface InputProps extends PartProps<typeof Primitive.Input> {
  showClear?: boolean
  clearLabel?: string
}

export function ComboboxInput({
  disabled = false,
  showClear = false,
  clearLabel,
  className,
  children,
  ...props
}: InputProps) {
  const { t } = useTranslation()
  return (
    <Primitive.InputGroup render={<InputGroup className={className} />}>
      <Primitive.Input
        data-slot="input-group-control"
        className="field-control"
        disabled={disabled}
        {...props}
      />
      <InputGroupAddon align="inline-end">
        {showClear ? (
          <ComboboxClearButton
            disabled={disabled}
            aria-label={clearLabel ?? t('ui.combobox.clear')}
          />
        ) : (
          <InputGroupButton
            size="icon-xs"
            data-slot="input-group-button"
            disabled={disabled}
            // arrow keys open the list from the field; Escape on the button would close the dialog around it
            tabIndex={-1}
            aria-label={t('ui.combobox.openList')}
            render={<ComboboxTrigger />}
          />
        )}
      </InputGroupAddon>
      {children}
    </Primitive.InputGroup>
  )
}

interface ContentProps extends PartProps<typeof Primitive.Popup>, Placement {
  anchor?: Primitive.Positioner.Props['anchor']
}

export const ComboboxContent = ({
  side = 'bottom',
  sideOffset = 6,
  align = 'start',
  alignOffset = 0,
  anchor,
  className,
  ...props
}: ContentProps) => (
  <Primitive.Portal>
    <Primitive.Positioner
      {...{ side, sideOffset, align, alignOffset, anchor }}
      className="hides-with-anchor"
    >
      <Primitive.Popup
        data-slot="combobox-content"
        data-chips={Boolean(anchor)}
        className={mergeClassNames('popup combobox-content', className)}
        {...props}
      />
    </Primitive.Positioner>
  </Primitive.Portal>
)

export const ComboboxItem = ({
  className,
  children,
  ...props
}: PartProps<typeof Primitive.Item>) => (
  <Primitive.Item
    data-slot="combobox-item"
    className={mergeClassNames('menu-item menu-item-marked', className)}
    {...props}
  >
    {children}
    <Primitive.ItemIndicator className="menu-mark">
      <Glyph name="check" />
    </Primitive.ItemIndicator>
  </Primitive.Item>
)

/** Always mounted, so that screen readers announce an empty list. */
export const ComboboxEmpty = part(
  Primitive.Empty,
  'combobox-empty',
  'text-center text-muted-foreground not-empty:p-2',
)

interface ChipProps extends PartProps<typeof Primitive.Chip> {
  removeLabel?: string
}

export function ComboboxChip({ removeLabel, className, children, ...props }: ChipProps) {
  const { t } = useTranslation()
  return (
    <Primitive.Chip
      data-slot="combobox-chip"
      className={mergeClassNames('chosen', className)}
      {...props}
    >
      {children}
      <Primitive.ChipRemove
        data-slot="combobox-chip-remove"
        className="chosen-remove"
        aria-label={removeLabel ?? t('ui.combobox.remove')}
      >
        <Glyph name="cross" size={10} />
      </Primitive.ChipRemove>
    </Primitive.Chip>
  )
}
