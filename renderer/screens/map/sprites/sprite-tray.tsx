import { mapIconCatalogById, mapIconFamilyKey } from '@pages/features/maps/sprites/sprite-catalog'
import {
  type MapIconCategoryFilter,
  mapIconCategories,
} from '@pages/features/maps/sprites/sprite-categories'
import type { MapIconDefinition } from '@pages/features/maps/sprites/sprite-definition'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { SearchField } from '@pages/foundation/kit/fields/search-field'
import { useHorizontalWheelScroll } from '@pages/foundation/kit/scrolling/use-horizontal-wheel-scroll'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useAtomValue } from 'jotai'
import { type ReactNode, useMemo, useState } from 'react'
import { useMapEditor, useToolSetting } from '../editing/map-editor'
import { recentMapIconsAtom } from '../editing/recent-sprites'
import { MapSlider } from '../panels/fields'
import { Hint } from '../panels/panel-parts'
import { STAMP_SCALES } from '../state/defaults'
import { familyOf, searchSprites } from './search-sprites'
import { SpriteChoiceButton } from './sprite-choice-button'
import { SpriteGrid } from './sprite-grid'
import { SpritePreviewCanvas } from './sprite-preview-canvas'
import { SpriteTintRows } from './sprite-tints'

/** Picks the sprite that the stamp tool places, with its size and colours. */
export function SpriteTray() {
  const { t } = useTranslation()
  const { settings } = useMapEditor()
  const [text, setText] = useState('')
  const [category, setCategory] = useState<MapIconCategoryFilter>('all')
  const chosen = mapIconCatalogById.get(useToolSetting('selectedIconId')[0] ?? '')
  const recents = useAtomValue(recentMapIconsAtom).flatMap(id => mapIconCatalogById.get(id) ?? [])
  const library = useMemo(() => searchSprites(text, category), [text, category])
  const variants = chosen ? familyOf(chosen) : []

  const isOfChosenFamily = (sprite: MapIconDefinition) =>
    chosen !== undefined && mapIconFamilyKey(sprite) === mapIconFamilyKey(chosen)
  // A colour picked for roofs must not turn up on the next sprite's leaves.
  const choose = (sprite: MapIconDefinition) => {
    const keepsTints = JSON.stringify(sprite.tintChannels) === JSON.stringify(chosen?.tintChannels)
    settings.set({ selectedIconId: sprite.id, ...(!keepsTints && { iconStampTints: {} }) })
  }
  const choice = (sprite: MapIconDefinition, isSelected: boolean) => (
    <SpriteChoiceButton
      key={sprite.id}
      definition={sprite}
      isSelected={isSelected}
      onClick={() => choose(sprite)}
    />
  )
  const exactChoice = (sprite: MapIconDefinition) => choice(sprite, sprite === chosen)

  return (
    <div className="flex min-h-full flex-col gap-2">
      <search>
        <SearchField
          value={text}
          placeholder={t('mapEditor.spriteTray.searchPlaceholder')}
          label={t('mapEditor.spriteTray.search')}
          clearLabel={t('mapEditor.spriteTray.clearSearch')}
          onChange={setText}
        />
      </search>
      <div className="flex min-h-48 flex-1 basis-0 gap-1">
        <SpriteGrid
          key={`${category} ${text}`}
          sprites={library}
          renderChoice={sprite => choice(sprite, isOfChosenFamily(sprite))}
        />
        <CategoryBar value={category} onChange={setCategory} />
      </div>
      {variants.length > 1 && (
        <Strip label={t('mapTools.sprite.variants')}>{variants.map(exactChoice)}</Strip>
      )}
      {recents.length > 0 && (
        <Strip label={t('mapTools.sprite.recent')}>{recents.map(exactChoice)}</Strip>
      )}
      <NextStamp sprite={chosen} />
    </div>
  )
}

function NextStamp({ sprite }: { readonly sprite: MapIconDefinition | undefined }) {
  const { t } = useTranslation()
  const [scale, setScale] = useToolSetting('iconStampScale')
  const [tints, setTints] = useToolSetting('iconStampTints')
  return (
    <div className="grid gap-2 border-t border-border pt-3">
      <div className="flex gap-3">
        {sprite && (
          <div className="map-tile h-21 w-28 flex-none">
            <SpritePreviewCanvas definition={sprite} size={80} tints={tints} />
          </div>
        )}
        <div className="min-w-0 flex-1">
          <SpriteTintRows
            sprite={sprite}
            tints={tints}
            onChange={tint => setTints({ ...tints, ...tint })}
          />
        </div>
      </div>
      <MapSlider
        label={t('common.shared.size')}
        ariaLabel={t('mapTools.sprite.size')}
        range={[STAMP_SCALES.min, STAMP_SCALES.max, 0.01]}
        suffix="×"
        value={scale}
        onChange={setScale}
      />
      <Hint>{t('mapTools.hints.stamp')}</Hint>
    </div>
  )
}

function Strip({ label, children }: { readonly label: string; readonly children: ReactNode }) {
  return (
    <section aria-label={label} className="grid gap-1">
      <h3 className="text-xs text-muted-foreground">{label}</h3>
      <div
        ref={useHorizontalWheelScroll()}
        data-sprite-scroller
        className="grid auto-cols-[56px] grid-flow-col gap-1 overflow-x-auto"
      >
        {children}
      </div>
    </section>
  )
}

type CategoryBarProps = {
  readonly value: MapIconCategoryFilter
  readonly onChange: (category: MapIconCategoryFilter) => void
}

function CategoryBar({ value, onChange }: CategoryBarProps) {
  const { t } = useTranslation()
  return (
    <fieldset
      aria-label={t('mapEditor.spriteTray.categories')}
      className="grid flex-none content-start overflow-y-auto [scrollbar-width:none]"
    >
      {mapIconCategories.map(category => (
        <Button
          key={category.value}
          variant="ghost"
          size="icon"
          tooltip={category.label}
          tooltipPosition="left"
          aria-pressed={category.value === value}
          onClick={() => onChange(category.value)}
        >
          <LineIcon icon={category.icon} />
        </Button>
      ))}
    </fieldset>
  )
}
