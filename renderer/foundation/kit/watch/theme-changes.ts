import { useSyncExternalStore } from 'react'

const subscribers = new Set<() => void>()
/** Cached values of the current theme. */
const readValues = new Map<string, string>()
let stopObserving: (() => void) | undefined

function notifySubscribers() {
  readValues.clear()
  for (const subscriber of subscribers) subscriber()
}

/** Themes change attributes of the root, style elements, and follow the system's colour scheme. */
function observeTheme() {
  const root = new MutationObserver(notifySubscribers)
  root.observe(document.documentElement, { attributeFilter: ['class', 'style', 'data-theme'] })
  const head = new MutationObserver(notifySubscribers)
  head.observe(document.head, { childList: true, characterData: true, subtree: true })
  const scheme = window.matchMedia?.('(prefers-color-scheme: dark)')
  scheme?.addEventListener('change', notifySubscribers)
  return () => {
    root.disconnect()
    head.disconnect()
    scheme?.removeEventListener('change', notifySubscribers)
  }
}

/** Calls back whenever colours read from the theme may have changed. Returns a function that stops this. */
export function subscribeToThemeChanges(callback: () => void) {
  subscribers.add(callback)
  if (!stopObserving) {
    readValues.clear()
    stopObserving = observeTheme()
  }
  return () => {
    subscribers.delete(callback)
    if (subscribers.size > 0) return
    stopObserving?.()
    stopObserving = undefined
    readValues.clear()
  }
}

/** Cached until the theme changes; call it only while subscribed. */
export function readToken(token: string) {
  const known = readValues.get(token)
  if (known !== undefined) return known
  const value = getComputedStyle(document.documentElement).getPropertyValue(`--${token}`).trim()
  readValues.set(token, value)
  return value
}

/** The colour that a theme token has now, as the theme writes it; empty for a token it lacks. */
export const useThemeTokenValue = (token: string) =>
  useSyncExternalStore(subscribeToThemeChanges, () => readToken(token))
