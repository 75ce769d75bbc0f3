import Calendar03Icon from '@hugeicons/core-free-icons/Calendar03Icon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import GridIcon from '@hugeicons/core-free-icons/GridIcon'
import TextAlignLeftIcon from '@hugeicons/core-free-icons/TextAlignLeftIcon'
import type { Attribute } from '@pages/foundation/data/attributes/attributes'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { ATTRIBUTE_TYPES, type AttributeType } from '@shared/concepts/attribute-types'

const icons = { text: TextAlignLeftIcon, number: GridIcon, date: Calendar03Icon }

/** The row is dragged by this button, too: the menu waits for the click that a drag doesn't end with. */
const openByClick = {
  onPointerDown: (event: { preventBaseUIHandler: () => void }) => event.preventBaseUIHandler(),
  onMouseDown: (event: { preventBaseUIHandler: () => void }) => event.preventBaseUIHandler(),
}

type Props = {
  readonly type: AttributeType
  readonly disabled?: boolean
  readonly onChange: (type: AttributeType) => void
  /** Each can be deleted by itself. */
  readonly values?: readonly Pick<Attribute, 'id' | 'value'>[]
  readonly onDelete?: (id: number) => void
}

export function AttributeTypeMenu({ type, disabled, values = [], onChange, onDelete }: Props) {
  const { t } = useTranslation()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        disabled={disabled}
        {...openByClick}
        render={
          <Button
            variant="ghost"
            size="iconXs"
            aria-label={t('concept.attributes.typeAriaLabel', {
              type: t(`concept.attributes.types.${type}`),
            })}
          />
        }
      >
        <LineIcon icon={icons[type]} size={14} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start" className="w-48">
        <DropdownMenuRadioGroup value={type} onValueChange={chosen => onChange(chosen)}>
          {ATTRIBUTE_TYPES.map(option => (
            <DropdownMenuRadioItem key={option} value={option} closeOnClick>
              <LineIcon icon={icons[option]} />
              {t(`concept.attributes.types.${option}`)}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
        {values.length > 0 && <DropdownMenuSeparator />}
        {values.map(({ id, value }, index) => (
          <DropdownMenuItem
            key={id}
            variant="destructive"
            aria-label={values.length === 1 ? t('concept.attributes.removeAriaLabel') : undefined}
            onClick={() => onDelete?.(id)}
          >
            <LineIcon icon={Delete02Icon} />
            <span className="truncate">
              {values.length === 1 && t('common.delete')}
              {values.length > 1 &&
                (value.trim()
                  ? t('concept.attributes.deleteValue', { value })
                  : t('concept.attributes.deleteValueNumber', { number: index + 1 }))}
            </span>
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
