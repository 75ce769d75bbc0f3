import { useState } from 'react'

type Keys = readonly number[]

/**
 * A page keeps its key when another is opened or closed beside it. Otherwise it would be built anew, and its text would
 * have nothing left to undo.
 */
export function usePaneKeys(urls: readonly string[]): Keys {
  const [shown, setShown] = useState(() => ({
    urls,
    keys: urls.map((_, at): number => at) as Keys,
  }))
  if (shown.urls.join('\n') === urls.join('\n')) return shown.keys
  const keys = keysFor(urls, shown)
  setShown({ urls, keys })
  return keys
}

export function keysFor(
  urls: readonly string[],
  shown: { readonly urls: readonly string[]; readonly keys: Keys },
): Keys {
  if (urls.length === shown.urls.length) return shown.keys
  const [key = 0] = shown.keys
  if (urls.length > 1) return urls.indexOf(shown.urls[0]!) === 1 ? [1 - key, key] : [key, 1 - key]
  return [shown.keys[shown.urls.indexOf(urls[0]!)] ?? key]
}
