import {
  type MapIconDefinition,
  type SpriteTints,
  tintChannelsOf,
} from '@pages/features/maps/sprites/sprite-definition'
import { useTranslation } from '@pages/foundation/texts/translate'
import { MapColorPickerRow } from '../panels/fields'

type Props = {
  readonly sprite: MapIconDefinition | undefined
  readonly tints: SpriteTints | undefined
  /** Gets the changed channel alone. */
  readonly onChange: (tint: SpriteTints) => void
}

export function SpriteTintRows({ sprite, tints, onChange }: Props) {
  const { t } = useTranslation()
  return tintChannelsOf(sprite).map(({ id, label, defaultHex }) => (
    <MapColorPickerRow
      key={id}
      label={label}
      ariaLabel={t('mapTools.sprite.tint', { label: label.toLowerCase() })}
      value={tints?.[id] ?? defaultHex}
      defaultColor={defaultHex}
      onChange={color => onChange({ [id]: color })}
    />
  ))
}
