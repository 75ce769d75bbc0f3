/*
 * Offers quick settings for the fonts, the sizes and the line height of the editor's text. The
 * stored look for the project and scope fills the rows, and every choice sends only the fields it
 * changes. Nothing is kept locally: the rows show what the preferences query returns. Because the
 * select works with strings, numbers and fonts are turned into strings for it and back again on a
 * choice.
 */
import {
  useEditorViewPreferences,
  useUpsertEditorAppearancePreferences,
} from '@pages/foundation/data/preferences/editor-preferences'
import {
  fontChoices,
  fromFontValue,
  toFontValue,
} from '@pages/foundation/fonts/editor-font-choices'
import { useFontCatalogue } from '@pages/foundation/fonts/use-font-catalogue'
import {
  Select,
  SelectContent,
  SelectItem,
  SelectTrigger,
  SelectValue,
} from '@pages/foundation/kit/fields/select'
import {
  Popover,
  PopoverContent,
  PopoverTitle,
  PopoverTrigger,
} from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import {
  defaultEditorAppearanceValues,
  type EditorAppearanceScope,
  type EditorAppearanceValues,
} from '@shared/preferences/editor-view-preferences'

const FONT_SIZES = [12, 13, 14, 15, 16, 17, 18, 19, 20, 22, 24, 28, 32, 36, 40, 48, 56, 64]
/**
 * Titles are offered 20 px and up, taken from the same list, so the two can't drift apart.
 */
const TITLE_SIZES = FONT_SIZES.filter(size => size >= 20)
const LINE_HEIGHTS = [1.2, 1.3, 1.4, 1.5, 1.6, 1.7, 1.8, 2, 2.2, 2.5]

/**
 * A value set elsewhere may not be among the presets, and the select would then have no option for
 * it. A size of 21 is added at the end, after 64, and not sorted in; the shared preset list itself
 * stays unchanged.
 */
const withCurrent = (presets: readonly number[], current: number) =>
  presets.includes(current) ? presets : [...presets, current]

/** A few quick choices of how the text on the page looks. */
export function EditorAppearanceMenu({
  scope = 'segment',
}: {
  readonly scope?: EditorAppearanceScope
}) {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  // Called even without a project, since hooks can't follow the early return below.
  const { data: view } = useEditorViewPreferences(projectId)
  const { mutate } = useUpsertEditorAppearancePreferences()
  const families = useFontCatalogue().map(({ name }) => name)
  // The scope forms the key, 'segmentAppearance' or 'conceptAppearance'. Until the preferences
  // have loaded, the defaults of that scope are shown.
  const look = view?.[`${scope}Appearance`] ?? defaultEditorAppearanceValues(scope)
  // From here on the project id is known to be a number, which `change` relies on.
  if (projectId === null) return null
  // Project and scope go along with each change, so a choice made on a concept page is sent for
  // concepts only. Fields left out are not sent at all, rather than being sent with the values on
  // display.
  const change = (fields: Partial<EditorAppearanceValues>) =>
    mutate({ projectId, scope, ...fields })

  // A font is a mode together with a family; the two are read as a pair here and written as a pair
  // below.
  const text = { mode: look.fontMode, family: look.customFontFamily }
  const title = { mode: look.titleFontMode, family: look.customTitleFontFamily }
  // One list serves both font rows. It is built from the catalogue's names and the two fonts in
  // use.
  const fonts = fontChoices(families, [text, title])
  // The string is what the select compares, and the handlers undo it with `Number`: 18 becomes
  // "18" and then 18 again.
  const toPixels = (count: number) => ({
    value: String(count),
    label: t('footer.pixelSize', { count }),
  })
  return (
    <Popover>
      <PopoverTrigger
        className="status-button font-serif text-base"
        aria-label={t('common.shared.editorAppearance')}
      >
        Aa
      </PopoverTrigger>
      <PopoverContent side="top" className="w-80">
        <PopoverTitle className="font-semibold">{t('common.shared.editorSettings')}</PopoverTitle>
        <FooterSelectRow
          label={t('common.shared.titleFont')}
          value={toFontValue(title)}
          options={fonts}
          onChange={value => {
            // One select value carries both parts. They are saved in a single change, so the new
            // mode is never sent without the family that belongs to it.
            const { mode, family } = fromFontValue(value)
            change({ titleFontMode: mode, customTitleFontFamily: family })
          }}
        />
        <FooterSelectRow
          label={t('common.shared.titleSize')}
          value={String(look.titleSizePx)}
          options={withCurrent(TITLE_SIZES, look.titleSizePx).map(toPixels)}
          onChange={value => change({ titleSizePx: Number(value) })}
        />
        <FooterSelectRow
          label={t('footer.textFont')}
          value={toFontValue(text)}
          options={fonts}
          onChange={value => {
            // The same split as for the title, but written to the fields of the body text.
            const { mode, family } = fromFontValue(value)
            change({ fontMode: mode, customFontFamily: family })
          }}
        />
        <FooterSelectRow
          label={t('common.fontSize')}
          value={String(look.fontSizePx)}
          options={withCurrent(FONT_SIZES, look.fontSizePx).map(toPixels)}
          onChange={value => change({ fontSizePx: Number(value) })}
        />
        <FooterSelectRow
          label={t('common.shared.lineHeight')}
          value={String(look.lineHeight)}
          options={withCurrent(LINE_HEIGHTS, look.lineHeight).map(height => ({
            value: String(height),
            label: t('footer.lineHeightValue', { value: height }),
          }))}
          onChange={value => change({ lineHeight: Number(value) })}
        />
      </PopoverContent>
    </Popover>
  )
}

type FooterSelectRowProps = {
  readonly label: string
  /**
   * Has to equal the `value` of one of the options for that choice to show as selected;
   * `withCurrent` sees to this for the number rows.
   */
  readonly value: string
  readonly options: readonly { readonly value: string; readonly label: string }[]
  readonly onChange: (value: string) => void
}

/**
 * The select is fully controlled: a choice goes out through `onChange`, and the row changes when
 * the new `value` comes back. An empty or null choice is dropped, as `Number('')` would otherwise
 * turn it into a size of 0. The label is also given to the trigger, since the visible text is a
 * plain span that is not linked to it.
 */
const FooterSelectRow = ({ label, value, options, onChange }: FooterSelectRowProps) => (
  <div className="grid grid-cols-[7rem_minmax(0,1fr)] items-center gap-2">
    <span>{label}</span>
    <Select items={options} value={value} onValueChange={next => next && onChange(next)}>
      <SelectTrigger size="sm" aria-label={label} className="w-full">
        <SelectValue />
      </SelectTrigger>
      <SelectContent side="right" align="center" alignItemWithTrigger={false} className="max-h-72">
        {options.map(option => (
          <SelectItem key={option.value} value={option.value}>
            {option.label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  </div>
)
