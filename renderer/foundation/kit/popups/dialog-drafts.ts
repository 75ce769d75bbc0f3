import type { SyntheticEvent } from 'react'

type TextField = HTMLInputElement | HTMLTextAreaElement

/** Typed text in dialogs with a form or a footer, which store it only when a button is pressed. */
const TYPED =
  '.dialog:not([data-closed]):has(form, [data-slot="dialog-footer"]) :is(input, textarea)[data-typed]'

/** True from the start for a field that is prefilled with what the writer typed in a search. */
export const isWrittenIn = (field: HTMLElement) => field.hasAttribute('data-typed')

export const noteTyping = ({ target }: SyntheticEvent) =>
  (target as HTMLElement).setAttribute('data-typed', '')

/** The fields of open dialogs whose text would be lost with them. */
export const draftsInDialogs = (): readonly TextField[] =>
  [...document.querySelectorAll<TextField>(TYPED)].filter(({ value }) => value.trim())

/** Of several dialogs, a click outside is for the topmost. */
export function isTopDialogWrittenIn(): boolean {
  const top = [...document.querySelectorAll('.dialog:not([data-closed])')].at(-1)
  return draftsInDialogs().some(field => top?.contains(field))
}
