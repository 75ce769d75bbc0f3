import { createContext } from 'react'

/** Closes the inspector while it lies over the page; beside the page it has a toggle of its own there. */
export const InspectorCloseContext = createContext<(() => void) | null>(null)
