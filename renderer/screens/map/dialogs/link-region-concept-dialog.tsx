/*
 * Collects a relationship type, optional notes and a direction for two concepts, then stores one
 * relationship between them. The offer supplies the two ends, which are copied into local state so
 * that they can be flipped before saving. Skipping, dismissing and a successful save all end by
 * clearing the pending offer in the tool state; a failed save does not.
 */
import { FlipEndsButton } from '@pages/features/relationships/form/flip-ends-button'
import { RelationshipTypeField } from '@pages/features/relationships/form/relationship-type-field'
import { labelOfSide } from '@pages/features/relationships/relationship-groups'
import { useRelationshipTypes } from '@pages/foundation/data/relationships/relationship-types'
import { useAddRelationships } from '@pages/foundation/data/relationships/relationships'
import { Button } from '@pages/foundation/kit/button'
import { Captioned } from '@pages/foundation/kit/captioned'
import { Textarea } from '@pages/foundation/kit/fields/input'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { reportAs } from '../document/report-map-failure'
import { useMapEditor } from '../editing/map-editor'
import type { PendingRegionRelationship } from '../editing/tool-state'
import { Hint } from '../panels/panel-parts'

/** Offers to relate a region's concept to a concept that has just been pinned inside it. */
export function LinkRegionConceptDialog({ offer }: { readonly offer: PendingRegionRelationship }) {
  const { t } = useTranslation()
  const { document, tools } = useMapEditor()
  const { data: types } = useRelationshipTypes(document.projectId)
  const { mutateAsync, isPending } = useAddRelationships(document.projectId)
  const [typeId, setTypeId] = useState<number | null>(null)
  const [notes, setNotes] = useState('')
  // Read from the offer on the first render only; a later offer given to the same mounted dialog
  // would not replace these ends. Flipping stores the same two in the opposite order, which
  // changes both the sentence shown and what is saved.
  const [[source, target], setEnds] = useState([
    { id: offer.sourceConceptId, label: offer.sourceLabel },
    { id: offer.targetConceptId, label: offer.targetLabel },
  ] as const)
  // Undefined while the types are loading or none is chosen; the text under the source's name then
  // falls back to a neutral phrase with the target's name.
  const type = types?.find(({ id }) => id === typeId)
  // The dialog is rendered permanently open and has no open flag of its own, so closing means
  // taking the offer out of the shared tool state.
  const close = () => tools.set({ pendingRelationship: null })
  // Takes the id as a parameter because the state may be null; the button that calls this is
  // disabled until a type is chosen.
  const add = async (typeId: number) => {
    // A rejection skips the toast and the closing below and reaches the button's `catch`, so the
    // chosen type and the notes stay in place for another try. Notes of nothing but spaces are
    // sent as undefined.
    await mutateAsync({
      sources: [{ type: 'concept', id: source.id }],
      targets: [{ type: 'concept', id: target.id }],
      typeId,
      notes: notes.trim() || undefined,
    })
    toast.success(t('mapEditor.toasts.regionRelationshipAdded'))
    close()
  }
  return (
    // It may open under a pressed pointer, whose release must not dismiss it.
    <Dialog open disablePointerDismissal onOpenChange={close}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('mapTools.link.title')}</DialogTitle>
          <DialogDescription>{t('mapTools.link.help')}</DialogDescription>
        </DialogHeader>
        <div className="grid grid-cols-1 gap-3">
          <p className="grid rounded-md bg-muted px-3 py-2">
            <strong className="truncate font-semibold">{source.label}</strong>
            <span className="truncate text-muted-foreground">
              {type
                ? `${labelOfSide(type, 'source')} ${target.label}`
                : t('mapTools.link.to', { name: target.label })}
            </span>
          </p>
          <Captioned caption={t('mapTools.link.relationship')}>
            <div className="flex gap-2">
              <RelationshipTypeField
                projectId={document.projectId}
                value={typeId}
                onChange={setTypeId}
              />
              <FlipEndsButton onClick={() => setEnds([target, source])} />
            </div>
            {types?.length === 0 && <Hint>{t('mapTools.link.noTypes')}</Hint>}
          </Captioned>
          <Captioned caption={t('common.shared.notes')}>
            <Textarea
              aria-label={t('common.shared.notes')}
              value={notes}
              onChange={event => setNotes(event.target.value)}
            />
          </Captioned>
        </div>
        <DialogFooter>
          <Button variant="outline" onClick={close}>
            {t('mapTools.link.skip')}
          </Button>
          <Button
            disabled={typeId === null || isPending}
            onClick={() =>
              add(typeId!).catch(reportAs('mapEditor.toasts.addRegionRelationshipFailed'))
            }
          >
            {t('mapTools.link.add')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
