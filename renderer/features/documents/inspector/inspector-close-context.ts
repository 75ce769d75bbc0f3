import { createContext } from 'react'

/** Closes the inspector while it covers the page. Beside the page, the page's own toggle does that. */
export const InspectorCloseContext = createContext<(() => void) | null>(null)
