/*
 * Offers a menu for choosing which layers of the map are shown and whether regions lie above or
 * below the sprites. The current choice is read from the display part of the map state, and a
 * click writes it back through a document edit, so it belongs to the map and not to this
 * component.
 */
import ViewIcon from '@hugeicons/core-free-icons/ViewIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuSwitchItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMapEditor, useMapState } from '../editing/map-editor'
import { VISIBLE_LAYERS } from '../state/map-state'

/**
 * Needs an entry for each name in VISIBLE_LAYERS, since the menu looks its texts up by layer. as
 * const keeps the literal keys that the translate function is called with.
 */
const LABELS = {
  sprites: 'common.shared.sprites',
  landmass: 'mapEditor.visibility.landmass',
  regions: 'mapEditor.visibility.regions',
  text: 'mapEditor.visibility.text',
  concepts: 'common.concepts',
} as const

export function VisibilityMenu() {
  const { t } = useTranslation()
  const { document } = useMapEditor()
  const display = useMapState(state => state.display)
  // Merges one level deep, so a change to visibility must bring the whole object. Hiding the text
  // with only { text: false } would drop the settings of the other layers, which is why the switch
  // spreads them first.
  const patch = (change: Partial<typeof display>) =>
    document.edit(state => ({ ...state, display: { ...state.display, ...change } }))
  // The radio items use the booleans themselves as values, so the selected one can be stored
  // without conversion.
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        render={<Button variant="ghost" size="icon" tooltip={t('mapEditor.visibility.label')} />}
      >
        <LineIcon icon={ViewIcon} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end" className="w-60">
        {VISIBLE_LAYERS.map(layer => (
          <DropdownMenuSwitchItem
            key={layer}
            checked={display.visibility[layer]}
            onCheckedChange={isOn =>
              patch({ visibility: { ...display.visibility, [layer]: isOn } })
            }
          >
            {t(LABELS[layer])}
          </DropdownMenuSwitchItem>
        ))}
        <DropdownMenuSeparator />
        <DropdownMenuRadioGroup
          value={display.regionsAboveSprites}
          onValueChange={regionsAboveSprites => patch({ regionsAboveSprites })}
        >
          <DropdownMenuRadioItem value={true}>
            {t('mapEditor.layers.regionsAboveSprites')}
          </DropdownMenuRadioItem>
          <DropdownMenuRadioItem value={false}>
            {t('mapEditor.layers.spritesAboveRegions')}
          </DropdownMenuRadioItem>
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
