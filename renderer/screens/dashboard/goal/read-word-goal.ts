import type { InputEvent } from 'react'

/** The goal that was typed, also as "80,000" or "82.5k": null for none, undefined for what cannot be one. */
export function readWordGoal(text: string): number | null | undefined {
  const typed = text.replaceAll(/\s/g, '').toLowerCase()
  if (typed === '') return null
  const [, thousands, rest = ''] = /^(\d+)(?:[.,](\d{1,3}))?k$/.exec(typed) ?? []
  const isWhole = /^(\d+|\d{1,3}([.,]\d{3})+)$/.test(typed)
  if (!thousands && !isWhole) return undefined
  const goal = Number(thousands ? thousands + rest.padEnd(3, '0') : typed.replaceAll(/\D/g, ''))
  return Number.isSafeInteger(goal) ? goal : undefined
}

/** Removes characters that can't be part of a goal, so that a typed sentence is visibly not accepted. */
export function keepGoalCharacters({ currentTarget: field }: InputEvent<HTMLInputElement>): void {
  const kept = (text: string) => text.replaceAll(/[^\d.,k\s]/gi, '')
  if (kept(field.value) === field.value) return
  const caret = kept(field.value.slice(0, field.selectionEnd ?? undefined)).length
  field.value = kept(field.value)
  field.setSelectionRange(caret, caret)
}
