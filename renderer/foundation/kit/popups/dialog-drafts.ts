import type { SyntheticEvent } from 'react'

type TextField = HTMLInputElement | HTMLTextAreaElement

/** In a dialog with a form, or with buttons at its foot, nothing is stored before one of them is pressed. */
const TYPED =
  '.dialog:not([data-closed]):has(form, [data-slot="dialog-footer"]) :is(input, textarea)[data-typed]'

/** A field whose first words come from a search, where they were typed, has `data-typed` from the start. */
export const isWrittenIn = (field: HTMLElement) => field.hasAttribute('data-typed')

export const noteTyping = ({ target }: SyntheticEvent) =>
  (target as HTMLElement).setAttribute('data-typed', '')

/** The fields of open dialogs with words that would be lost if the dialog went now. */
export const draftsInDialogs = (): readonly TextField[] =>
  [...document.querySelectorAll<TextField>(TYPED)].filter(({ value }) => value.trim())

/** Of several dialogs, a press outside is for the one on top. */
export function isTopDialogWrittenIn(): boolean {
  const top = [...document.querySelectorAll('.dialog:not([data-closed])')].at(-1)
  return draftsInDialogs().some(field => top?.contains(field))
}
