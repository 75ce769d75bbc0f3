/*
 * Offers the allowed precisions of a date as a radio menu behind a small icon button. The choice
 * lives with the caller: `value` marks the current item and a pick goes back through
 * `onValueChange`.
 */
import Target01Icon from '@hugeicons/core-free-icons/Target01Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'

/**
 * Each value is also the end of a text key, such as `timeSystem.datePicker.precisions.day`, so a
 * new one needs its text too.
 */
export type DatePrecision = 'year' | 'month' | 'day'

type DatePrecisionMenuProps = {
  /**
   * Listed in the order given. With fewer than two there is nothing to choose, and the button is
   * disabled.
   */
  readonly options: readonly DatePrecision[]
  readonly value: DatePrecision
  readonly onValueChange: (precision: DatePrecision) => void
}

export function DatePrecisionMenu({ options, value, onValueChange }: DatePrecisionMenuProps) {
  const { t } = useTranslation()
  // Names the button, its tooltip and the radio group, since the button shows only an icon.
  const name = t('timeSystem.datePicker.precision')
  return (
    <DropdownMenu modal={false}>
      <DropdownMenuTrigger
        disabled={options.length < 2}
        render={<Button variant="ghost" size="iconXs" aria-label={name} title={name} />}
      >
        <LineIcon icon={Target01Icon} size={14} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuRadioGroup aria-label={name} value={value} onValueChange={onValueChange}>
          {options.map(precision => (
            <DropdownMenuRadioItem key={precision} value={precision} closeOnClick>
              {t(`timeSystem.datePicker.precisions.${precision}`)}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
