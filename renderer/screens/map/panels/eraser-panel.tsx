import FootprintsIcon from '@hugeicons/core-free-icons/FootprintsIcon'
import { mapIconCatalog, mapIconCatalogById } from '@pages/features/maps/sprites/sprite-catalog'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { usePagedList } from '@pages/foundation/kit/pickers/use-paged-list'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@pages/foundation/kit/tabs'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useToolSetting } from '../editing/map-editor'
import { SpriteChoiceButton } from '../sprites/sprite-choice-button'
import { MapSlider } from './fields'
import { Hint, PanelSection } from './panel-parts'

const PAGE_SIZE = 96

export function EraserPanel() {
  const { t } = useTranslation()
  const [target, setTarget] = useToolSetting('eraserTarget')
  const [brushSize, setBrushSize] = useToolSetting('brushSize')
  return (
    <PanelSection title={t('mapTools.tools.eraser')}>
      <Tabs value={target} className="gap-2" onValueChange={value => setTarget(value)}>
        <TabsList className="w-full *:flex-1">
          <TabsTrigger value="path">{t('mapTools.eraser.paths')}</TabsTrigger>
          <TabsTrigger value="icon">{t('mapTools.eraser.stamps')}</TabsTrigger>
        </TabsList>
        <TabsContent value="path" className="grid gap-2">
          <Hint>{t('mapTools.eraser.pathsHelp')}</Hint>
          <button type="button" aria-pressed className="map-row">
            <LineIcon icon={FootprintsIcon} />
            {t('mapTools.road.road')}
          </button>
        </TabsContent>
        <TabsContent value="icon" className="grid gap-2">
          <Hint>{t('mapTools.eraser.stampsHelp')}</Hint>
          <ErasedSpriteChoice />
        </TabsContent>
      </Tabs>
      <MapSlider
        label={t('mapTools.fields.brushRadius')}
        ariaLabel={t('mapTools.eraser.radius')}
        range={[4, 80, 1]}
        value={brushSize}
        onChange={setBrushSize}
      />
    </PanelSection>
  )
}

function ErasedSpriteChoice() {
  const { t } = useTranslation()
  const [iconId, setIconId] = useToolSetting('eraserIconId')
  const { visible, remaining, showMore } = usePagedList(mapIconCatalog, PAGE_SIZE, '')
  const chosen = mapIconCatalogById.get(iconId ?? '')
  const sprites = chosen && !visible.includes(chosen) ? [chosen, ...visible] : visible
  return (
    <>
      <div
        data-sprite-scroller
        className="grid h-[min(280px,40vh)] auto-rows-max grid-cols-4 gap-1 overflow-y-auto"
      >
        <button
          type="button"
          title={t('mapTools.eraser.allTooltip')}
          aria-pressed={!chosen}
          className="map-tile font-semibold"
          onClick={() => setIconId(null)}
        >
          {t('mapTools.eraser.all')}
        </button>
        {sprites.map(sprite => (
          <SpriteChoiceButton
            key={sprite.id}
            definition={sprite}
            isSelected={sprite === chosen}
            onClick={() => setIconId(sprite.id)}
          />
        ))}
      </div>
      {remaining > 0 && (
        <Button variant="secondary" size="sm" onClick={showMore}>
          {t('mapTools.eraser.loadMore', { shown: sprites.length, total: mapIconCatalog.length })}
        </Button>
      )}
    </>
  )
}
