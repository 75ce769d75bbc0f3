/*
 * Lets a colour be picked from a field, typed as hex digits or given an opacity, in a popover or
 * inline. `CustomColorPopover` owns the entries, and `ColorEntryFields` reports typing, live
 * colours and applied ones back to it. Typing changes the entries alone, a live colour also goes
 * to `onChange`, and an applied one goes to `onCommit` before the popover closes. Opening reads
 * the value again, so the entries of an earlier visit matter only when the value is no hex colour.
 */
import {
  type KeyboardEvent,
  type ReactElement,
  type ReactNode,
  type SyntheticEvent,
  useState,
} from 'react'
import { HexColorPicker } from 'react-colorful'
import { useTranslation } from '../../texts/translate'
import { Button } from '../button'
import {
  InputGroup,
  InputGroupAddon,
  InputGroupButton,
  InputGroupInput,
} from '../fields/input-group'
import { Glyph } from '../glyph'
import { withPressBeside } from '../menus/press-beside-menu'
import type { Placement } from '../part'
import { Popover, PopoverContent, PopoverTrigger } from '../popups/popover'
import {
  type ColorEntries,
  colorOfDigits,
  colorWithOpacity,
  entriesOf,
  opacityPercent,
  openedEntries,
  typedEntries,
} from './color-entries'
import { ColorSwatch } from './color-swatch'

export interface ColorPopoverProps {
  side?: Placement['side']
  align?: Placement['align']
  portalled?: boolean
  /** With `trap-focus`, a press outside applies the colour before it does anything else, such as moving the caret. */
  modal?: boolean | 'trap-focus'
  /** Shows the entries in place, without a popover. */
  inline?: boolean
  showOpacity?: boolean
  disabled?: boolean
}

interface CustomColorPopoverProps extends ColorPopoverProps {
  value?: string | null
  /** Called with the applied colour, unless `onCommit` is given. */
  onSelect?: (color: string) => void
  onCommit?: (color: string) => void
  /** Called with every colour that is tried. */
  onChange?: (color: string) => void
  footer?: ReactNode
  open?: boolean
  onOpenChange?: (open: boolean) => void
  /** The trigger, or a function that renders it in the current colour. */
  children?: ReactElement | ((color: string | null | undefined) => ReactElement)
}

/**
 * React events bubble along the component tree, even out of a portal, so presses on the fields
 * would otherwise reach handlers around the trigger.
 */
const stop = (event: SyntheticEvent) => event.stopPropagation()

export function CustomColorPopover({
  value,
  onSelect,
  onCommit = onSelect,
  onChange,
  footer,
  open: givenOpen,
  onOpenChange,
  side = 'right',
  align = 'center',
  portalled = false,
  modal = true,
  inline = false,
  showOpacity = true,
  disabled,
  children,
}: CustomColorPopoverProps) {
  const { t } = useTranslation()
  const [entries, setEntries] = useState(() => openedEntries(value))
  // The last live colour, for the trigger. Half typed digits do not change it.
  const [preview, setPreview] = useState<string | null>(null)
  // Separates edited entries from untouched ones, so that opening the popover and pressing outside
  // does not apply a colour nobody chose.
  const [isChanged, setChanged] = useState(false)
  const [ownOpen, setOwnOpen] = useState(false)
  // A given `open` wins; otherwise the component keeps its own state.
  const open = givenOpen ?? ownOpen

  const changeOpen = (next: boolean) => {
    // Starting over happens on opening, not on closing. With no readable value, digits left as ABC
    // come back as AABBCC.
    if (next) {
      setPreview(null)
      setChanged(false)
      setEntries(openedEntries(value, entries))
    }
    setOwnOpen(next)
    onOpenChange?.(next)
  }
  const change = (next: ColorEntries) => {
    setEntries(next)
    setChanged(true)
  }
  // Replaces the digits too, so #AABBCC80 from the picker shows as AABBCC80 in the hex field.
  const showLive = (color: string) => {
    change(entriesOf(color))
    setPreview(color)
    onChange?.(color)
  }
  // The commit comes before the closing, so a parent that ends its preview on close already has
  // the applied colour.
  const apply = (color: string) => {
    setEntries(entriesOf(color))
    onCommit?.(color)
    changeOpen(false)
  }

  const content = (
    <ColorEntryFields
      entries={entries}
      showOpacity={showOpacity}
      onType={text => change(typedEntries(entries, text))}
      onLive={showLive}
      onApply={apply}
      footer={footer}
    />
  )
  // Placed after the hooks, which must run in either mode. Inline, the entries appear without
  // trigger or popover.
  if (inline) return content

  // A trial colour counts only while open. After closing, the trigger shows the value again, even
  // though `preview` is kept until the next opening.
  const shown = open ? (preview ?? value) : value
  const trigger = typeof children === 'function' ? children(shown) : children
  return (
    <Popover
      open={open}
      modal={modal}
      onOpenChange={withPressBeside((next, { reason }) => {
        // Without a footer the popover stays open beside the text that it colours.
        const isMeant = footer || next || reason === 'outside-press' || reason === 'escape-key'
        // A click outside applies the colour, as in any other field.
        const left =
          footer && isChanged && reason === 'outside-press' && colorOfDigits(entries.digits)
        // `left` is a colour only if the edited digits are complete. With AB in the field, a press
        // outside just closes the popover and commits nothing.
        if (left) apply(left)
        else if (isMeant) changeOpen(next)
      })}
    >
      <PopoverTrigger disabled={disabled} render={trigger ?? <MoreColorsButton color={shown} />} />
      <PopoverContent
        {...{ side, align, portalled }}
        hideWhenDetached
        initialFocus={false}
        aria-label={t('ui.colorPicker.moreColours')}
        className="w-56"
      >
        {content}
      </PopoverContent>
    </Popover>
  )
}

/**
 * The popover trigger passes its handlers and attributes in through `props`; without spreading
 * them, the button would not open anything.
 */
function MoreColorsButton({ color, ...props }: { color?: string | null }) {
  const { t } = useTranslation()
  return (
    <Button variant="ghost" size="sm" className="w-full justify-start" {...props}>
      <span className="flex-1 text-start">{t('ui.colorPicker.moreColours')}</span>
      <span className="font-mono text-2xs">{color}</span>
      <ColorSwatch color={color} />
    </Button>
  )
}

interface ColorEntryFieldsProps {
  entries: ColorEntries
  showOpacity: boolean
  onType: (text: string) => void
  onLive: (color: string) => void
  onApply: (color: string) => void
  footer: ReactNode
}

/**
 * `color` is the last complete colour and drives the picker and the opacity, while `digits` may be
 * half typed. An unfinished entry therefore does not make the picker jump.
 */
function ColorEntryFields({
  entries: { color, digits },
  showOpacity,
  onType,
  onLive,
  onApply,
  footer,
}: ColorEntryFieldsProps) {
  const { t } = useTranslation()
  // Null means that nobody is editing the opacity and the field shows that of the colour. Text is
  // kept while typing so that the field can be empty for a moment.
  const [opacity, setOpacity] = useState<string | null>(null)
  const typedColor = colorOfDigits(digits)

  // Applies the opacity on leaving the field, not on each key, since typing 50 would otherwise
  // pass through 5. Empty text leaves the colour as it is, so nothing is reported.
  const leaveOpacity = () => {
    if (opacity === null) return
    const next = colorWithOpacity(color, opacity)
    setOpacity(null)
    if (next !== color) onLive(next)
  }
  const onKeyDown = (event: KeyboardEvent) => {
    // Escape may bubble, so that the surrounding popup can close. Other keys stop here, or a menu
    // around the fields could take them as its own.
    if (event.key !== 'Escape') event.stopPropagation()
    const isOnButton = event.target instanceof Element && event.target.closest('button')
    // Enter on a button is left to that button's click, and incomplete digits are not applied.
    if (event.key !== 'Enter' || isOnButton || !typedColor) return
    event.preventDefault()
    // Enter does not blur the opacity field, so an edit there has to be included now. Clearing it
    // afterwards keeps a later blur from applying it again.
    onApply(opacity === null ? typedColor : colorWithOpacity(typedColor, opacity))
    setOpacity(null)
  }

  // The picker works with six digits, so the alpha is cut off before and put back after: at 50
  // percent, moving to #112233 reports #11223380.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps what happens inside from the page
    <div
      className="grid grid-cols-[minmax(0,1fr)] gap-2"
      onKeyDown={onKeyDown}
      onPointerDown={stop}
    >
      <HexColorPicker
        className="color-field"
        color={color.slice(0, 7)}
        onChange={next => onLive(colorWithOpacity(next, String(opacityPercent(color))))}
      />
      <div className="flex gap-1">
        <InputGroup className="flex-1">
          <InputGroupAddon>#</InputGroupAddon>
          <InputGroupInput
            value={digits}
            aria-label={t('ui.colorPicker.hexColour')}
            placeholder={t('ui.colorPicker.hexPlaceholder')}
            spellCheck={false}
            onChange={event => onType(event.target.value)}
          />
          <InputGroupAddon align="inline-end">
            <InputGroupButton
              size="icon-xs"
              aria-label={t('ui.colorPicker.applyHexColour')}
              disabled={!typedColor}
              onClick={() => typedColor && onApply(typedColor)}
            >
              <Glyph name="check" />
            </InputGroupButton>
          </InputGroupAddon>
        </InputGroup>
        {showOpacity && (
          <InputGroup className="w-18">
            <InputGroupInput
              type="number"
              min={0}
              max={100}
              className="number-field tabular-nums"
              value={opacity ?? String(opacityPercent(color))}
              aria-label={t('topbarSettings.opacity')}
              onChange={event => setOpacity(event.target.value)}
              onBlur={leaveOpacity}
            />
            <InputGroupAddon align="inline-end">%</InputGroupAddon>
          </InputGroup>
        )}
      </div>
      {footer}
    </div>
  )
}
