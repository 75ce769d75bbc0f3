import { svgDataUrl } from '@pages/foundation/icons/svg-data-url'
import { AS_PERCENT } from '@pages/foundation/kit/background/background-sliders'
import { Captioned } from '@pages/foundation/kit/captioned'
import { RangeInput } from '@pages/foundation/kit/fields/range-input'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SHARE_DECORATIONS } from '../share-decorations'
import { DECORATION_PLACEMENTS, SNIPPET_DECORATION_COLORS } from '../snippet-theme'
import { ColorField, type PanelProps, SelectField } from './snippet-fields'

const TILE =
  'grid h-14 place-items-center rounded-md border border-border p-1.5 text-xs hover:bg-accent aria-pressed:border-ring aria-pressed:bg-accent'

const MASKS = SHARE_DECORATIONS.map(
  ({ svg }) => `url("${svgDataUrl(svg)}") center / contain no-repeat`,
)

export function SnippetDecorationPanel({ theme, change }: PanelProps) {
  const { t } = useTranslation()
  return (
    <>
      <Captioned caption={t('editor.shareSnippet.decoration')}>
        <div className="grid grid-cols-4 gap-1.5">
          <button
            type="button"
            className={TILE}
            aria-pressed={theme.decorationId === null}
            onClick={() => change({ decorationId: null })}
          >
            {t('common.none')}
          </button>
          {SHARE_DECORATIONS.map(({ id, placement }, at) => (
            <button
              key={id}
              type="button"
              className={TILE}
              title={t(`editor.shareSnippet.decorations.${id}`)}
              aria-pressed={theme.decorationId === id}
              onClick={() => change({ decorationId: id, decorationPlacement: placement })}
            >
              <span className="size-full bg-foreground" style={{ mask: MASKS[at] }} />
            </button>
          ))}
        </div>
      </Captioned>
      {theme.decorationId !== null && (
        <>
          <SelectField
            label={t('editor.shareSnippet.placement')}
            options={DECORATION_PLACEMENTS}
            nameOf={placement => t(`editor.shareSnippet.placements.${placement}`)}
            value={theme.decorationPlacement}
            onChange={decorationPlacement => change({ decorationPlacement })}
          />
          <ColorField
            {...{ theme, change }}
            label={t('editor.shareSnippet.quickColors')}
            field="decorationColor"
            presets={SNIPPET_DECORATION_COLORS}
          />
          <RangeInput
            {...{ ...AS_PERCENT, min: 0, max: 1, step: 0.05 }}
            label={t('topbarSettings.opacity')}
            value={theme.decorationOpacity}
            onValueChange={decorationOpacity => change({ decorationOpacity })}
          />
          <RangeInput
            {...{ ...AS_PERCENT, min: 0.25, max: 1.45, step: 0.05 }}
            label={t('editor.shareSnippet.size')}
            value={theme.decorationScale}
            onValueChange={decorationScale => change({ decorationScale })}
          />
        </>
      )}
    </>
  )
}
