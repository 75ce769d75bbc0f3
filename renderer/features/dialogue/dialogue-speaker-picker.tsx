/*
 * Shows a link-like button that opens a popover with a combobox of the project's concepts, and
 * hands the chosen one to the caller's `onAssign`. The choice runs as a mutation owned by the
 * outer component: while it is pending, the popover can't be closed and the field is disabled;
 * success closes the popover, and failure adds a note with a refresh action. The inner component
 * builds the list, with likely speakers first, and reports on the query that finds them.
 */
import { useConceptOptions } from '@pages/foundation/concepts/concept-options'
import { useSurface } from '@pages/foundation/concepts/concept-style'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { useConcepts } from '@pages/foundation/data/concepts/concepts'
import { useSpeakerCandidates } from '@pages/foundation/data/dialogue/dialogue-analysis'
import { Button } from '@pages/foundation/kit/button'
import { SelectionCombobox } from '@pages/foundation/kit/fields/selection-combobox'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { putFirst } from '@shared/utils/put-first'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { DialogueNote, DialogueRetry } from './dialogue-status'

type Props = {
  readonly projectId: number
  readonly segmentId: number
  /** Fails by throwing. */
  readonly onAssign: (conceptId: number) => unknown
}

/** Stands for the speaker of a line that has none, and lets the writer name one. */
export function DialogueSpeakerPicker({ projectId, segmentId, onAssign }: Props) {
  const { t } = useTranslation()
  const client = useQueryClient()
  const [isOpen, setOpen] = useState(false)
  // The async wrapper turns a throw as well as a rejected promise into the mutation's error state,
  // so `onAssign` may be synchronous or return a promise.
  const assignment = useMutation({
    mutationFn: async (conceptId: number) => onAssign(conceptId),
    // Calls `setOpen` directly, because `changeOpen` ignores requests while the mutation is
    // pending, and it still is during this callback.
    onSuccess: () => setOpen(false),
  })
  // Requests to open or close are dropped while an assignment runs, so its outcome has a place to
  // appear. The reset clears an earlier error, which would otherwise greet the writer when the
  // popover opens again.
  const changeOpen = (open: boolean) => {
    if (assignment.isPending) return
    assignment.reset()
    setOpen(open)
  }
  // Offered after a failed assignment. The refresh isn't awaited, so the popover closes at once,
  // and closing through `changeOpen` also clears the error.
  const refresh = () => {
    void refreshAfter(client, 'dialogueOutdated', { projectId })
    changeOpen(false)
  }
  return (
    // text that is typed while the main process rewrites the segment would cause a save conflict
    <Popover open={isOpen} modal={assignment.isPending} onOpenChange={changeOpen}>
      <PopoverTrigger
        aria-label={t('editor.dialogueSpeaker.choose')}
        render={<Button variant="link" size="xs" className="px-0" />}
      >
        {t('relationships.graph.unassignedSpeaker')}
      </PopoverTrigger>
      <PopoverContent align="start" aria-label={t('editor.dialogueSpeaker.choose')}>
        <SpeakerChoice
          projectId={projectId}
          segmentId={segmentId}
          disabled={assignment.isPending}
          onAssign={assignment.mutate}
        />
        {assignment.isError && (
          <DialogueNote role="alert">
            {t('concept.voices.assignError')}{' '}
            <Button variant="link" size="xs" className="px-0" onClick={refresh}>
              {t('concept.voices.refresh')}
            </Button>
          </DialogueNote>
        )}
      </PopoverContent>
    </Popover>
  )
}

/** All concepts, those that are likely to speak in the segment first. */
function SpeakerChoice({
  projectId,
  segmentId,
  disabled,
  onAssign,
}: Props & { readonly disabled: boolean }) {
  const { t } = useTranslation()
  const surface = useSurface('popover')
  const rows = useConcepts(projectId).data
  const candidates = useSpeakerCandidates(projectId, segmentId)
  const concepts = useConceptOptions(rows, surface)
  // The list doesn't wait for the candidates: while they load, or if they fail, `likely` is empty
  // and no concept is moved. Option values are converted because candidate ids are numbers: the
  // value "12" has to match the id 12.
  const options = useMemo(() => {
    const likely = candidates.data?.map(({ id }) => id) ?? []
    return putFirst(concepts, likely, ({ value }) => Number(value))
  }, [concepts, candidates.data])
  return (
    <>
      <SelectionCombobox
        options={options}
        value={null}
        disabled={disabled}
        placeholder={t('editor.dialogueSpeaker.placeholder')}
        aria-label={t('editor.dialogueSpeaker.choose')}
        onChange={value => value !== null && onAssign(Number(value))}
      />
      {candidates.isPending && (
        <DialogueNote role="status">{t('editor.dialogueSpeaker.loading')}</DialogueNote>
      )}
      {candidates.isError && <DialogueRetry onRetry={candidates.refetch} />}
    </>
  )
}
