/*
 * Completes a region draft by choosing a concept and a colour, then hands the concept to the
 * function that saves the region. The colour is read from and written to the shared tool state,
 * while the concept lives only in this dialog until it is saved. Cancelling or dismissing resets
 * the draft instead.
 */
import { Button } from '@pages/foundation/kit/button'
import { Captioned } from '@pages/foundation/kit/captioned'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { useMapEditor, useToolState } from '../editing/map-editor'
import { type NamedConcept, saveNewRegion } from '../editing/region-edits'
import { noRegionDraft } from '../editing/tool-state'
import { MapColorPickerRow } from '../panels/fields'
import { RegionConceptField } from '../panels/region-concept-field'
import { REGION_DEFAULTS } from '../state/defaults'

/** Asks for the concept and the colour of an outline that has just been closed. */
export function RegionDialog() {
  const { t } = useTranslation()
  const editor = useMapEditor()
  const color = useToolState('regionDraftColor')
  // Starts undefined, which keeps the save button disabled: a region cannot be saved from here
  // without a concept.
  const [concept, setConcept] = useState<NamedConcept>()
  // Drops the draft in the tool state, not just the dialog. Cancel and the dialog's own dismissal
  // both come here, so neither leaves a half-finished region behind.
  const discard = () => editor.tools.set(noRegionDraft())
  return (
    // It opens under a pressed pointer, whose release must not dismiss it.
    <Dialog open disablePointerDismissal onOpenChange={discard}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('mapTools.region.assign')}</DialogTitle>
          <DialogDescription>{t('mapTools.region.assignHelp')}</DialogDescription>
        </DialogHeader>
        <div className="grid grid-cols-1 gap-3">
          <Captioned caption={t('common.concept')}>
            <RegionConceptField surface="popover" conceptId={concept?.id} onChange={setConcept} />
          </Captioned>
          <MapColorPickerRow
            label={t('common.shared.color')}
            value={color}
            defaultColor={REGION_DEFAULTS.colorHex}
            onChange={regionDraftColor => editor.tools.set({ regionDraftColor })}
          />
        </div>
        <DialogFooter>
          <Button variant="outline" onClick={discard}>
            {t('common.cancel')}
          </Button>
          <Button disabled={!concept} onClick={() => concept && saveNewRegion(editor, concept)}>
            {t('mapTools.region.save')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
