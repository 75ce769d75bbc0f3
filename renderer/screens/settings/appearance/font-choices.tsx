/*
 * Shows two setting rows, one for the interface font and one for the title font, with the same
 * select in both. Each row gets its value and setter from its own `useFontChoice` call. The select
 * keeps no state: a pick goes to the setter, and the new choice comes back as a prop.
 */
import { useFontCatalogue } from '@pages/foundation/fonts/use-font-catalogue'
import {
  Select,
  SelectContent,
  SelectItem,
  SelectTrigger,
  SelectValue,
} from '@pages/foundation/kit/fields/select'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingRow } from '@pages/workspace/settings/setting-row'
import { useFontChoice } from './use-font-choice'

export function FontChoices() {
  const { t } = useTranslation()
  const [font, setFont] = useFontChoice('interface')
  const [titleFont, setTitleFont] = useFontChoice('title')
  return (
    <>
      <SettingRow
        title={t('workspace.fonts.interface.title')}
        description={t('workspace.fonts.interface.description')}
      >
        <FontSelect
          label={t('workspace.fonts.interface.title')}
          value={font}
          onValueChange={setFont}
        />
      </SettingRow>
      <SettingRow
        title={t('common.shared.titleFont')}
        description={t('workspace.fonts.titles.description')}
      >
        <FontSelect
          label={t('common.shared.titleFont')}
          value={titleFont}
          onValueChange={setTitleFont}
        />
      </SettingRow>
    </>
  )
}

interface FontSelectProps {
  label: string
  value: string
  onValueChange: (fontId: string) => void
}

/**
 * The entry for `value` stands first in `names`, so a catalogue font with the same id overwrites
 * it and its real name appears. If the catalogue lacks that id, the entry survives and the trigger
 * has a text for it instead of a bare id.
 */
function FontSelect({ label, value, onValueChange }: FontSelectProps) {
  const { t } = useTranslation()
  const fonts = useFontCatalogue()
  // A project may name a font that was added on another computer.
  const names = {
    [value]: t('workspace.fonts.custom.missing'),
    ...Object.fromEntries(fonts.map(({ id, name }) => [id, name])),
  }
  // The options come from `fonts`, not `names`, so a missing font is named but isn't offered in
  // the list. An empty selection is dropped before it reaches the setter.
  return (
    <Select items={names} value={value} onValueChange={font => font && onValueChange(font)}>
      <SelectTrigger aria-label={label} className="w-48">
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        {fonts.map(font => (
          <SelectItem key={font.id} value={font.id}>
            <span style={{ fontFamily: font.variable }}>{font.name}</span>
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}
