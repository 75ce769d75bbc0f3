import Calendar03Icon from '@hugeicons/core-free-icons/Calendar03Icon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import GridIcon from '@hugeicons/core-free-icons/GridIcon'
import TextAlignLeftIcon from '@hugeicons/core-free-icons/TextAlignLeftIcon'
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
  readonly onDelete?: () => void
}

export function AttributeTypeMenu({ type, disabled, onChange, onDelete }: Props) {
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
      <DropdownMenuContent align="start" className="w-40">
        <DropdownMenuRadioGroup value={type} onValueChange={chosen => onChange(chosen)}>
          {ATTRIBUTE_TYPES.map(option => (
            <DropdownMenuRadioItem key={option} value={option} closeOnClick>
              <LineIcon icon={icons[option]} />
              {t(`concept.attributes.types.${option}`)}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
        {onDelete && (
          <>
            <DropdownMenuSeparator />
            <DropdownMenuItem
              variant="destructive"
              aria-label={t('concept.attributes.removeAriaLabel')}
              onClick={onDelete}
            >
              <LineIcon icon={Delete02Icon} />
              {t('common.delete')}
            </DropdownMenuItem>
          </>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
