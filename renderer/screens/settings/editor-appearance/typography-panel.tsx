/*
 * Lays out the controls for text, title and page of the editor's appearance. Each control reads
 * its value from the appearance it is given and reports a change through onUpdate as a patch of
 * the fields it owns, so no state is kept here. Sliders, weights and fonts go through small
 * helpers that are told which field or kind they serve; the lookup tables SLIDERS and FONT_FIELDS
 * tie those names to labels and appearance fields. The remaining selects and the hyphenation
 * switch are wired directly.
 */
import {
  fontChoices,
  fromFontValue,
  toFontValue,
} from '@pages/foundation/fonts/editor-font-choices'
import { useFontCatalogue } from '@pages/foundation/fonts/use-font-catalogue'
import { SwitchRow } from '@pages/foundation/kit/fields/switch-row'
import { useTranslation } from '@pages/foundation/texts/translate'
import { FONT_WEIGHTS } from '@shared/preferences/editor-appearance-fields'
import type { TextAlignment } from '@shared/typography/text-alignments'
import type { ReactNode } from 'react'
import type { Studio } from './studio'
import { StudioMenuSelect, StudioSliderRow } from './studio-controls'

/**
 * Each key is also the name of the appearance field that the slider reads and writes, so a key
 * can't be renamed on its own. The text entry is a translation key and the rest goes to the slider
 * row as it is. The width, for example, runs from 640 to 1200 px in steps of 8, which makes 70
 * steps.
 */
const SLIDERS = {
  fontSizePx: { text: 'common.fontSize', min: 8, max: 100, suffix: 'px' },
  lineHeight: { text: 'common.shared.lineHeight', min: 1, max: 3, step: 0.05 },
  paragraphSpacingPx: { text: 'common.shared.paragraphSpacing', min: 0, max: 48, suffix: 'px' },
  paragraphIndentEm: {
    text: 'topbarSettings.paragraphIndentSize',
    min: 0.5,
    max: 4,
    step: 0.25,
    suffix: 'em',
  },
  titleSizePx: { text: 'common.shared.titleSize', min: 12, max: 100, suffix: 'px' },
  titleSpacingPx: { text: 'common.shared.titleSpacing', min: 0, max: 48, suffix: 'px' },
  widthPx: { text: 'topbarSettings.editorWidth', min: 640, max: 1200, step: 8, suffix: 'px' },
} as const

export function TypographyPanel(studio: Studio) {
  const { t } = useTranslation()
  const { appearance, onUpdate } = studio
  // The type parameter keeps the exact values passed in, so the text select can offer 'justify'
  // and the title select 'right' without either accepting the other's. The value doubles as the
  // end of the translation key: 'left' is labelled by 'common.left'.
  const alignments = <Value extends TextAlignment>(...values: Value[]) =>
    values.map(value => ({ value, label: t(`common.${value as TextAlignment}`) }))
  return (
    <div className="grid grid-cols-[repeat(auto-fit,minmax(15rem,1fr))] items-start gap-4">
      <Group title={t('workspace.editorAppearance.text')}>
        <FontSelect {...studio} kind="text" />
        <WeightSelect {...studio} field="fontWeight" label={t('topbarSettings.textWeight')} />
        <StudioMenuSelect
          label={t('topbarSettings.textAlign')}
          value={appearance.textAlignPreset}
          options={alignments('left', 'center', 'justify')}
          onChange={textAlignPreset => onUpdate({ textAlignPreset })}
        />
        <FieldSlider {...studio} field="fontSizePx" />
        <FieldSlider {...studio} field="lineHeight" />
        <FieldSlider {...studio} field="paragraphSpacingPx" />
        <StudioMenuSelect
          label={t('topbarSettings.paragraphIndent')}
          value={appearance.paragraphIndent}
          options={(['none', 'book', 'all'] as const).map(value => ({
            value,
            label: t(`topbarSettings.paragraphIndentRules.${value}`),
          }))}
          onChange={paragraphIndent => onUpdate({ paragraphIndent })}
        />
        {appearance.paragraphIndent !== 'none' && (
          <FieldSlider {...studio} field="paragraphIndentEm" />
        )}
      </Group>
      <div className="grid gap-4">
        <Group title={t('workspace.editorAppearance.title')}>
          <FontSelect {...studio} kind="title" />
          <WeightSelect
            {...studio}
            field="titleFontWeight"
            label={t('topbarSettings.titleWeight')}
          />
          <StudioMenuSelect
            label={t('topbarSettings.titleAlign')}
            value={appearance.titleTextAlignPreset}
            options={alignments('left', 'center', 'right')}
            onChange={titleTextAlignPreset => onUpdate({ titleTextAlignPreset })}
          />
          <FieldSlider {...studio} field="titleSizePx" />
          <FieldSlider {...studio} field="titleSpacingPx" />
        </Group>
        <Group title={t('workspace.editorAppearance.page')}>
          <FieldSlider {...studio} field="widthPx" />
          <SwitchRow
            label={t('common.shared.hyphenation')}
            help={t('workspace.editorAppearance.hyphenationHelp')}
            checked={appearance.hyphenation}
            onChange={hyphenation => onUpdate({ hyphenation })}
          />
        </Group>
      </div>
    </div>
  )
}

const Group = ({ title, children }: { readonly title: string; readonly children: ReactNode }) => (
  <section className="grid grid-cols-1 gap-2">
    <h3 className="text-muted-foreground text-xs">{title}</h3>
    {children}
  </section>
)

/**
 * One component serves all the sliders: field picks the range and label from SLIDERS, the value
 * from the appearance and the key of the patch.
 */
function FieldSlider({
  appearance,
  onUpdate,
  field,
}: Studio & { readonly field: keyof typeof SLIDERS }) {
  const { t } = useTranslation()
  // Splits the label key off, so that range holds only what the slider row takes. For lineHeight
  // that is min 1, max 3 and step 0.05, with no suffix.
  const { text, ...range } = SLIDERS[field]
  return (
    <StudioSliderRow
      {...range}
      label={t(text)}
      value={appearance[field]}
      onChange={value => onUpdate({ [field]: value })}
    />
  )
}

type WeightSelectProps = Studio & {
  readonly field: 'fontWeight' | 'titleFontWeight'
  readonly label: string
}

/**
 * Draws each option in the weight it stands for. The label is a string, while the value stays as
 * FONT_WEIGHTS has it and is stored that way.
 */
const WeightSelect = ({ appearance, onUpdate, field, label }: WeightSelectProps) => (
  <StudioMenuSelect
    label={label}
    value={appearance[field]}
    options={FONT_WEIGHTS.map(value => ({
      value,
      label: String(value),
      style: { fontWeight: value },
    }))}
    onChange={value => onUpdate({ [field]: value })}
  />
)

/**
 * A font is stored in two fields, a mode and a family. Each kind names its own pair, so that the
 * title font can differ from the text font.
 */
const FONT_FIELDS = {
  text: { text: 'topbarSettings.font', mode: 'fontMode', family: 'customFontFamily' },
  title: {
    text: 'common.shared.titleFont',
    mode: 'titleFontMode',
    family: 'customTitleFontFamily',
  },
} as const

function FontSelect({
  appearance,
  onUpdate,
  kind,
}: Studio & { readonly kind: keyof typeof FONT_FIELDS }) {
  const { t } = useTranslation()
  // Maps a font's name to the CSS value that draws it. The keys become the choices, and each
  // option is then shown in its own font. An option whose label is not in the map gets an
  // undefined fontFamily, so it sets no inline font and inherits the one around it.
  const stacks = new Map(useFontCatalogue().map(({ name, variable }) => [name, variable]))
  const fields = FONT_FIELDS[kind]
  const chosen = { mode: appearance[fields.mode], family: appearance[fields.family] }
  return (
    <StudioMenuSelect
      label={t(fields.text)}
      value={toFontValue(chosen)}
      options={fontChoices([...stacks.keys()], [chosen]).map(option => ({
        ...option,
        style: { fontFamily: stacks.get(option.label) },
      }))}
      onChange={value => {
        // The select holds one value for both fields. It is taken apart here and both go into the
        // same patch, so that a new mode is not sent out with the family of the previous choice.
        const { mode, family } = fromFontValue(value)
        onUpdate({ [fields.mode]: mode, [fields.family]: family })
      }}
    />
  )
}
