/*
 * Hands the editor the list of possible speakers and a callback, then shows a popover once the
 * editor calls back with a passage of dialogue. That passage is the only open state: a range means
 * open, null means closed. While the menu is open the range moves along with edits, so the chosen
 * speaker is set on the text it was opened for.
 */
import { type DialogueRange, setDialogueSpeakerMark } from '@pages/editor/dialogue/dialogue-range'
import { setSpeakerSession } from '@pages/editor/dialogue/speaker-session'
import { nameWithHint, useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { Popover, PopoverContent } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type Editor, type EditorEvents, posToDOMRect } from '@tiptap/core'
import type { Mapping } from '@tiptap/pm/transform'
import { useEffect, useMemo, useState } from 'react'
import { SpeakerList } from './speaker-list'
import { useLiveSpeakerCandidates } from './use-speaker-candidates'

type Props = {
  readonly editor: Editor
  readonly projectId: number
  readonly segmentId: number
  readonly suggestionsEnabled: boolean
}

/**
 * Gives the editor its speaker features, and shows the menu that they open. Give it a key for each
 * segment.
 */
export function DialogueSpeakerMenu({ editor, projectId, segmentId, suggestionsEnabled }: Props) {
  const { t } = useTranslation()
  const [target, setTarget] = useTarget(editor)
  const pickerOpen = target !== null
  const speakers = useLiveSpeakerCandidates(editor, projectId, segmentId)
  const hintOf = useNamesakeHints()
  // Memoized because the effect below depends on it: a new array on each render would set the
  // session each time.
  const candidates = useMemo(
    () =>
      speakers.candidates.map(({ id, name }) => ({
        id,
        name: nameWithHint(name, hintOf('concept', id)),
      })),
    [speakers.candidates, hintOf],
  )
  useEffect(() => {
    setSpeakerSession(editor, { candidates, suggestionsEnabled, pickerOpen, onPick: setTarget })
  }, [editor, candidates, suggestionsEnabled, pickerOpen, setTarget])
  // Kept apart from the effect above, whose cleanup would otherwise remove the session at each
  // change of the candidates. This one runs only for another editor or on unmount.
  useEffect(() => () => setSpeakerSession(editor, null), [editor])
  const anchor = useMemo(
    () =>
      target && {
        contextElement: editor.view.dom,
        // Measured at each call, so the menu finds the end of the passage where it is now, even
        // after scrolling.
        getBoundingClientRect: () => posToDOMRect(editor.view, target.to, target.to),
      },
    [editor, target],
  )
  // Comes after the effects, which must run while the menu is closed too: the editor needs the
  // session to open it.
  if (!target) return null
  const close = () => {
    editor.view.focus()
    setTarget(null)
  }
  // Sets the mark before closing, while `target` still holds the passage at its mapped place.
  const choose = (conceptId: number | null) => {
    setDialogueSpeakerMark(editor, conceptId, target)
    close()
  }
  return (
    <Popover open onOpenChange={(_, { event }) => isOpeningPress(event) || close()}>
      <PopoverContent
        variant="editorFlush"
        align="start"
        anchor={anchor}
        aria-label={t('editor.dialogueSpeaker.choose')}
        className="w-72 max-w-[calc(100vw-1rem)]"
      >
        <SpeakerList
          {...speakers}
          projectId={projectId}
          hasSpeaker={target.speakerConceptId !== null}
          onChoose={choose}
        />
      </PopoverContent>
    </Popover>
  )
}

/** The menu opens on `pointerdown` with Ctrl, and the click event after it is outside. */
const isOpeningPress = (event: Event) =>
  event instanceof MouseEvent && (event.ctrlKey || event.metaKey)

/** The passage of the open menu. It is mapped through edits; null when it is deleted. */
function useTarget(editor: Editor) {
  const [target, setTarget] = useState<DialogueRange | null>(null)
  const isOpen = target !== null
  // Depends on whether a menu is open and not on the range itself, so a passage that moves with
  // each keystroke does not subscribe again.
  useEffect(() => {
    if (!isOpen) return
    const follow = ({ transaction: { docChanged, mapping } }: EditorEvents['transaction']) => {
      if (docChanged) setTarget(range => range && mapTarget(range, mapping))
    }
    editor.on('transaction', follow)
    return () => void editor.off('transaction', follow)
  }, [editor, isOpen])
  return [target, setTarget] as const
}

/**
 * The start leans left and the end leans right, so text typed at either edge joins the passage:
 * with 5 to 10, three characters inserted at 5 or at 10 give 5 to 13.
 */
function mapTarget(range: DialogueRange, mapping: Mapping): DialogueRange | null {
  const [from, to] = [mapping.mapResult(range.from, -1), mapping.mapResult(range.to, 1)]
  // Deleting across an edge, or the whole passage, leaves nothing to mark; null then closes the
  // menu.
  if (from.deletedAcross || to.deletedAcross || from.pos >= to.pos) return null
  return { ...range, from: from.pos, to: to.pos }
}
