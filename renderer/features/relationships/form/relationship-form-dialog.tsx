/*
 * Shows the form in which relationships are added or one stored relationship is edited. All fields
 * live in one state object that starts from the subject; the ends are held as string keys and
 * parsed back into owners on saving. Whether the subject holds a stored relationship decides the
 * titles, whether the ends are locked and which mutation runs. Saving becomes possible once both
 * sides are filled and the chosen type is found among the project's types.
 */
import { useRelationshipTypes } from '@pages/foundation/data/relationships/relationship-types'
import {
  type Relationship,
  useAddRelationships,
  useUpdateRelationship,
} from '@pages/foundation/data/relationships/relationships'
import { Button } from '@pages/foundation/kit/button'
import { Textarea } from '@pages/foundation/kit/fields/input'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type DocumentOwner, documentKey } from '@shared/documents/document-owner'
import { useState } from 'react'
import { labelOfSide } from '../relationship-groups'
import { EndpointsField, parseEndpoint, useEndpointOptions } from './endpoints-field'
import { FlipEndsButton } from './flip-ends-button'
import { RelationshipTypeField } from './relationship-type-field'

/** A relationship to edit, or the ends with which a new one starts. */
type Subject =
  | { readonly relationship: Relationship }
  | { readonly source: DocumentOwner; readonly targets?: readonly DocumentOwner[] }

type Props = { readonly projectId: number; readonly subject: Subject; readonly onClose: () => void }

/**
 * Brings both kinds of subject into one shape. A stored relationship has a single target, which
 * becomes a list of one. A new one starting from concept 3 without targets gives sources
 * `concept:3`, no targets, no type and empty notes.
 */
function initialForm(subject: Subject) {
  const stored = 'relationship' in subject ? subject.relationship : undefined
  const { source, targets = [] } =
    'source' in subject
      ? subject
      : { ...subject.relationship, targets: [subject.relationship.target] }
  return {
    sources: [documentKey(source)],
    targets: targets.map(documentKey),
    typeId: stored?.type_id ?? null,
    notes: stored?.notes ?? '',
  }
}

/** Relates one or more sources to one or more targets. Of a stored relationship only type and notes change. */
export function RelationshipFormDialog({ projectId, subject, onClose }: Props) {
  const { t } = useTranslation()
  const editedId = 'relationship' in subject ? subject.relationship.id : null
  // Computed once and kept, as the same object is both the first form state and the mark of an
  // untouched form.
  const [unchanged] = useState(() => initialForm(subject))
  const [form, setForm] = useState(unchanged)
  const { sources, targets, typeId, notes } = form
  // Builds a new object on each call, so after any edit the form no longer equals `unchanged` by
  // identity, even if the old value is typed back. From then on a click outside doesn't dismiss
  // the dialog. The updater form keeps the other fields current when several changes come in a
  // row.
  const change = (fields: Partial<typeof form>) => setForm(current => ({ ...current, ...fields }))
  const options = useEndpointOptions(projectId)
  // Undefined while the types are loading, and also when the chosen id isn't among them. The form
  // then counts as incomplete.
  const type = useRelationshipTypes(projectId).data?.find(({ id }) => id === typeId)
  const add = useAddRelationships(projectId)
  const update = useUpdateRelationship(projectId)
  const isComplete = type !== undefined && sources.length > 0 && targets.length > 0
  // An update sends no ends, in line with the locked fields. It does send empty notes as an empty
  // string, so that stored notes can be cleared, whereas a new relationship leaves empty notes
  // out. The dialog closes after the returned promise resolves, so a failed save leaves it open
  // with its input.
  const store = (type_id: number) =>
    editedId
      ? update.mutateAsync({ id: editedId, type_id, notes })
      : add.mutateAsync({
          sources: sources.map(parseEndpoint),
          targets: targets.map(parseEndpoint),
          typeId: type_id,
          notes: notes || undefined,
        })
  // Names come from the option list. A key without an option, for example while the segments are
  // loading, leaves an empty place between the commas.
  const namesOf = (keys: readonly string[]) =>
    keys.map(key => options.find(({ value }) => value === key)?.label).join(', ')
  /** The source is there already: what is typed first is the other end, or else the type. */
  const lacksTarget = targets.length === 0
  // Shared by both end fields, so source and target are locked together when a stored relationship
  // is edited.
  const ends = { projectId, options, disabled: editedId !== null }
  // Focus goes to exactly one place: the target field while there is no target, else the type
  // field. A stored relationship has its target, so editing begins at the type. Flipping swaps the
  // two lists as they are; with no target yet, the sources end up empty and saving is blocked
  // until one is chosen.
  return (
    <Dialog
      open
      disablePointerDismissal={form !== unchanged || undefined}
      isSaving={add.isPending || update.isPending}
      onOpenChange={isOpen => !isOpen && onClose()}
    >
      <DialogContent>
        <DialogHeader>
          <DialogTitle>
            {t(editedId ? 'relationships.editor.editTitle' : 'common.shared.addRelationship')}
          </DialogTitle>
          <DialogDescription>
            {t(`relationships.editor.${editedId ? 'editDescription' : 'addDescription'}`)}
          </DialogDescription>
        </DialogHeader>
        <div className="grid grid-cols-1 gap-2">
          <EndpointsField
            {...ends}
            label={t('relationships.editor.source')}
            values={sources}
            otherEnd={targets}
            onChange={keys => change({ sources: keys })}
          />
          {/* the dialog begins at the target: Shift+Tab leads from there to the type, and not to the button */}
          <div className="flex flex-row-reverse gap-2">
            {!editedId && (
              <FlipEndsButton onClick={() => change({ sources: targets, targets: sources })} />
            )}
            <RelationshipTypeField
              projectId={projectId}
              value={typeId}
              autoFocus={!lacksTarget}
              onChange={id => change({ typeId: id })}
            />
          </div>
          <EndpointsField
            {...ends}
            label={t('relationships.editor.entityToLink')}
            autoFocus={lacksTarget}
            values={targets}
            otherEnd={sources}
            onChange={keys => change({ targets: keys })}
          />
        </div>
        <Textarea
          rows={2}
          className="mt-2 resize-y"
          aria-label={t('relationships.editor.relationshipNotes')}
          placeholder={t('relationships.editor.notesPlaceholder')}
          value={notes}
          onChange={event => change({ notes: event.target.value })}
        />
        {isComplete && (
          <p className="mt-3 line-clamp-3 wrap-anywhere">
            <span className="text-muted-foreground">{t('relationships.editor.preview')}</span>{' '}
            {namesOf(sources)}{' '}
            <strong className="font-semibold">{labelOfSide(type, 'source')}</strong>{' '}
            {namesOf(targets)}
          </p>
        )}
        <DialogFooter>
          <Button variant="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button
            disabled={!isComplete}
            onClick={() => type && attempt(() => store(type.id).then(onClose))}
          >
            {t('common.save')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
