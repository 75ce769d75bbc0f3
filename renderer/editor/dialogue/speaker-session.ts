import { shortcutKey } from '@pages/foundation/format/shortcuts'
import type { Editor } from '@tiptap/core'
import { type EditorState, PluginKey } from '@tiptap/pm/state'
import { type DialogueRange, setDialogueSpeakerMark } from './dialogue-range'

export type Speaker = { readonly id: number; readonly name: string }

/** Passed by a segment's screen to its editor. Without it the editor offers nothing about speakers. */
export type SpeakerSession = {
  /** In the order of their number keys. */
  readonly candidates: readonly Speaker[]
  readonly suggestionsEnabled: boolean
  readonly pickerOpen: boolean
  /** Opens the picker for a passage. */
  readonly onPick: (range: DialogueRange) => void
}

export const speakerSessionKey = new PluginKey<SpeakerSession | null>('dialogueSpeakerSession')

export const speakerSessionOf = (state: EditorState) => speakerSessionKey.getState(state) ?? null

export function setSpeakerSession(editor: Editor, session: SpeakerSession | null): void {
  if (!editor.isDestroyed) editor.view.dispatch(editor.state.tr.setMeta(speakerSessionKey, session))
}

/** Sets the candidate at this index as the speaker of a passage. Returns false when there is none. */
export function assignCandidate(editor: Editor, index: number, range: DialogueRange): boolean {
  const candidate = speakerSessionOf(editor.state)?.candidates[index]
  return candidate !== undefined && setDialogueSpeakerMark(editor, candidate.id, range)
}

/** The index that Ctrl or Cmd with a digit stands for; -1 for any other key. */
export const candidateIndexOfKey = (event: KeyboardEvent) =>
  hasCommandModifier(event) ? '123456789'.indexOf(shortcutKey(event)) : -1

export const hasCommandModifier = (event: KeyboardEvent | MouseEvent) =>
  (event.ctrlKey || event.metaKey) && !event.altKey && !event.shiftKey
