import { createContext } from 'react'

/** Where new pictures appear: in the visible part of the page, or on a shelf (null is the default one). */
export type AddImageTarget =
  { readonly kind: 'viewport' } | { readonly kind: 'shelf'; readonly shelfId: number | null }

export const CanvasAddImageContext = createContext<((target: AddImageTarget) => void) | null>(null)
