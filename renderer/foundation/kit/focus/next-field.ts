import type { KeyboardEvent } from 'react'

const STOP = 'a, button, input, textarea, [tabindex]'
const FIELD = 'input, textarea'

const isStop = (element: HTMLElement) =>
  element.tabIndex >= 0 && !element.matches(':disabled') && element.checkVisibility()

/** A grip, a menu, a colour or an icon. */
const hasNoWords = (stop: Element) =>
  stop.matches('button:not([role]), [role="button"]') && !stop.textContent.trim()

/**
 * Tab leads from one field of a form to the next, past the small buttons between them: what is typed next would be
 * lost there, and its first blank would press one. Shift+Tab leads back to them.
 */
export function goToNextField(event: KeyboardEvent<HTMLElement>): void {
  const { key, shiftKey, ctrlKey, currentTarget: form } = event
  const field = event.target as HTMLElement
  if (key !== 'Tab' || shiftKey || ctrlKey || event.defaultPrevented || !field.matches(FIELD))
    return
  const stops = [...form.querySelectorAll<HTMLElement>(STOP)].filter(isStop)
  const at = stops.indexOf(field)
  const next = stops.find((stop, index) => index > at && !hasNoWords(stop))
  if (at < 0 || !next?.matches(FIELD)) return
  event.preventDefault()
  next.focus()
  if (next instanceof HTMLInputElement) next.select()
}
