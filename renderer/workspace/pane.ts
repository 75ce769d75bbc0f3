import { createContext, useContext } from 'react'

/** An unsplit tab has one pane, a split one two. */
export type PaneId = 'single' | 'left' | 'right'

export type Pane = {
  readonly paneId: PaneId
  /** Whether shortcuts and the sidebar's clicks are meant for this pane. */
  readonly isActive: boolean
}

/**
 * Where a screen stands. Its own ids (`segmentId` and the like) reach it as properties: the address
 * is that of the active pane, and so wrong for the other one.
 */
export const PaneContext = createContext<Pane>({ paneId: 'single', isActive: true })

export const usePane = () => useContext(PaneContext)
