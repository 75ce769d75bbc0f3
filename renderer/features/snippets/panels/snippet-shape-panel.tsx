import { useFontCatalogue } from '@pages/foundation/fonts/use-font-catalogue'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { SwitchRow } from '@pages/foundation/kit/fields/switch-row'
import { useTranslation } from '@pages/foundation/texts/translate'
import { TEXT_ALIGNMENTS } from '@shared/typography/text-alignments'
import { DEFAULT_SNIPPET_THEME, SNIPPET_TEXT_COLORS } from '../snippet-theme'
import { ColorField, type PanelProps, SelectField } from './snippet-fields'

const SHAPES = [
  ['square', 'size-3'],
  ['portrait', 'h-3.5 w-2.5'],
  ['landscape', 'h-2.5 w-3.5'],
] as const

export function SnippetShapePanel({ theme, change }: PanelProps) {
  const { t } = useTranslation()
  const fonts = new Map([
    [DEFAULT_SNIPPET_THEME.fontFamily, 'Georgia'],
    ...useFontCatalogue().map(({ variable, name }) => [variable, name] as const),
  ])
  return (
    <>
      <SegmentedControl
        aria-label={t('editor.shareSnippet.size')}
        value={theme.sizePreset}
        onValueChange={sizePreset => change({ sizePreset })}
        options={SHAPES.map(([value, shape]) => ({
          value,
          label: (
            <span className="flex items-center gap-1.5">
              <span className={`rounded-[2px] border border-current ${shape}`} />
              {t(`editor.shareSnippet.sizes.${value}`)}
            </span>
          ),
        }))}
      />
      <SelectField
        label={t('editor.shareSnippet.font')}
        options={[...fonts.keys()]}
        nameOf={fontFamily => <span style={{ fontFamily }}>{fonts.get(fontFamily)}</span>}
        value={theme.fontFamily}
        onChange={fontFamily => change({ fontFamily })}
      />
      <SelectField
        label={t('editor.alignment.trigger')}
        options={TEXT_ALIGNMENTS}
        nameOf={alignment => t(`editor.shareSnippet.alignments.${alignment}`)}
        value={theme.textAlignment}
        onChange={textAlignment => change({ textAlignment })}
      />
      {theme.textAlignment === 'justify' && (
        <SwitchRow
          label={t('editor.shareSnippet.breakWords')}
          checked={theme.justifyBreakWords}
          onChange={justifyBreakWords => change({ justifyBreakWords })}
        />
      )}
      <ColorField
        {...{ theme, change }}
        label={t('editor.shareSnippet.textColor')}
        field="textColor"
        presets={SNIPPET_TEXT_COLORS}
      />
    </>
  )
}
