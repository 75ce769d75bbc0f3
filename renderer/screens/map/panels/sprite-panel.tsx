/*
 * Places sprites and adjusts the ones already on the map, which the code calls stamps. The edit
 * tab shows the tray while the 'icon' tool is active and otherwise the fields for the selected
 * stamps; the other tab holds the list. Selection, tool and open tab all live in the shared tool
 * state, so changes made elsewhere show up here. The fields display a single stamp but write to
 * the whole selection through document edits.
 */
import FlipHorizontalIcon from '@hugeicons/core-free-icons/FlipHorizontalIcon'
import FlipVerticalIcon from '@hugeicons/core-free-icons/FlipVerticalIcon'
import { mapIconCatalogById } from '@pages/features/maps/sprites/sprite-catalog'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@pages/foundation/kit/tabs'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMapEditor, useMapState, useToolState } from '../editing/map-editor'
import { flipSelectedStamps } from '../editing/selection-edits'
import { selectTool } from '../editing/tool-state'
import { SpriteList, StampSummary } from '../sprites/sprite-list'
import { SpriteTintRows } from '../sprites/sprite-tints'
import { SpriteTray } from '../sprites/sprite-tray'
import { STAMP_SCALES } from '../state/defaults'
import { byId, changeElements, patchElements } from '../state/layer-edits'
import type { MapStamp } from '../state/map-state'
import { AngleSlider, MapSlider, PercentSlider } from './fields'
import { DeleteSelectionButton, Hint, IconButton, OrderButtons } from './panel-parts'

/** The tray or the selected stamps on one tab, the list of all stamps on the other. */
export function SpritePanel() {
  const { t } = useTranslation()
  const { tools } = useMapEditor()
  const isPlacing = useToolState('selectedTool') === 'icon'
  // The open tab is controlled from the tool state, so unmounting the panel, as happens when
  // another tool takes its place, does not by itself reset it.
  return (
    <Tabs
      value={useToolState('spriteTab')}
      className="h-full gap-3"
      onValueChange={spriteTab => tools.set({ spriteTab })}
    >
      <TabsList variant="line">
        <TabsTrigger value="edit">{t('mapEditor.spriteTray.editTab')}</TabsTrigger>
        <TabsTrigger value="list">{t('mapEditor.spriteTray.listTab')}</TabsTrigger>
      </TabsList>
      <TabsContent value="edit">{isPlacing ? <SpriteTray /> : <Adjusting />}</TabsContent>
      <TabsContent value="list">
        <SpriteList />
      </TabsContent>
    </Tabs>
  )
}

function Adjusting() {
  const { t } = useTranslation()
  const { tools } = useMapEditor()
  const ids = useToolState('selectedStampIds')
  // The last id in the selection decides which stamp supplies the values: for ['a', 'b', 'c'] it
  // is 'c'. With an empty selection at(-1) is undefined, no stamp is found and the hint appears
  // instead.
  const stamp = useMapState(({ layers }) => byId(layers.icons, ids.at(-1)))
  // The button selects the 'icon' tool, which makes isPlacing true in the parent, so the tray
  // replaces this view.
  return (
    <div className="grid grid-cols-1 gap-2">
      {stamp ? <StampFields ids={ids} stamp={stamp} /> : <Hint>{t('mapTools.hints.adjust')}</Hint>}
      <Button
        variant="secondary"
        size="sm"
        className="mt-2"
        onClick={() => tools.set(selectTool(tools.get(), 'icon'))}
      >
        <Glyph name="plus" />
        {t('mapEditor.spriteTray.addSprite')}
      </Button>
    </div>
  )
}

/** Shows the values of `stamp`, and changes all of `ids`. */
function StampFields({
  ids,
  stamp,
}: {
  /**
   * More than one id shows a count in place of the stamp's summary. The order buttons appear only
   * for exactly one id, as they act on a single stamp.
   */
  readonly ids: readonly string[]
  readonly stamp: MapStamp
}) {
  const { t } = useTranslation()
  const editor = useMapEditor()
  // One change object goes to the whole selection, so the values are absolute. With scales of 0.5,
  // 1 and 2, moving the slider to 1.2 sets 1.2 on all three and their proportions are lost. The
  // gesture is required here because only sliders call this function.
  const patch = (change: Partial<MapStamp>, gesture: string) =>
    editor.document.edit(patchElements('icons', ids, change), gesture)
  // The scale is rounded to the slider's step of 0.01 for display, so 1.23456 shows as 1.23 while
  // the stored value stays until the slider moves. Tints use changeElements with a function
  // because the new tint must be merged into the tints of each stamp separately. A plain patch
  // built from the displayed stamp would copy its other tints onto the rest of the selection.
  return (
    <>
      <div className="flex items-center gap-2">
        {ids.length > 1 ? (
          t('mapTools.sprite.selected', { count: ids.length })
        ) : (
          <StampSummary stamp={stamp} />
        )}
      </div>
      <MapSlider
        label={t('common.shared.size')}
        range={[STAMP_SCALES.min, STAMP_SCALES.max, 0.01]}
        suffix="×"
        value={Math.round(stamp.scale * 100) / 100}
        onChange={(scale, gesture) => patch({ scale }, gesture)}
      />
      <AngleSlider
        label={t('mapTools.fields.rotation')}
        value={stamp.rotation}
        onChange={(rotation, gesture) => patch({ rotation }, gesture)}
      />
      <PercentSlider
        label={t('mapTools.fields.opacity')}
        value={stamp.opacity ?? 1}
        onChange={(opacity, gesture) => patch({ opacity }, gesture)}
      />
      <SpriteTintRows
        sprite={mapIconCatalogById.get(stamp.iconId)}
        tints={stamp.tintHexes}
        onChange={tint =>
          editor.document.edit(
            changeElements('icons', ids, each => ({
              ...each,
              tintHexes: { ...each.tintHexes, ...tint },
            })),
          )
        }
      />
      <div className="-mx-1 flex">
        <IconButton
          icon={FlipHorizontalIcon}
          tooltip={t('tooltips.image.flipHorizontal')}
          onClick={() => flipSelectedStamps(editor, 'flipX')}
        />
        <IconButton
          icon={FlipVerticalIcon}
          tooltip={t('tooltips.image.flipVertical')}
          onClick={() => flipSelectedStamps(editor, 'flipY')}
        />
        {ids.length === 1 && <OrderButtons layer="icons" id={stamp.id} />}
        <span className="flex-1" />
        <DeleteSelectionButton />
      </div>
    </>
  )
}
