import { createContext, useContext } from 'react'

/** An unsplit tab has one pane, a split one two. */
export type PaneId = 'single' | 'left' | 'right'

export type Pane = {
  readonly paneId: PaneId
  /** Whether shortcuts and the sidebar's clicks are meant for this pane. */
  readonly isActive: boolean
}

/** The pane of a screen. Screens get their ids as props, since the address is that of the active pane. */
export const PaneContext = createContext<Pane>({ paneId: 'single', isActive: true })

export const usePane = () => useContext(PaneContext)
