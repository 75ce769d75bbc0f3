/*
 * Shows a page either in its pane or stretched over the whole window. The wish for full screen
 * sits in one shared atom, and usePageFullscreen combines it with whether the pane is active.
 * While it is on, FullscreenPage replaces the given top bar with a header that holds the title, a
 * button to leave and the window's own buttons.
 */
import { isMac } from '@pages/foundation/format/shortcuts'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { viewFullscreenAtom } from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useAtom } from 'jotai'
import { type ReactNode, useEffect } from 'react'
import { usePane } from '../pane'
import { WindowControls } from './window-controls'

/** Whether this pane's page fills the window, and a function that sets it. */
export function usePageFullscreen() {
  const [isOn, setOn] = useAtom(viewFullscreenAtom)
  // With the atom on, an inactive pane still gets false, while its setter writes the atom for all
  // panes.
  return [usePane().isActive && isOn, setOn] as const
}

type FullscreenPageProps = {
  readonly title: string
  readonly topBar: ReactNode
  readonly children: ReactNode
}

/** A page that can cover the whole window. Leaving the page ends full screen. */
export function FullscreenPage({ title, topBar, children }: FullscreenPageProps) {
  const { t } = useTranslation()
  const [isFullscreen, setFullscreen] = usePageFullscreen()
  // The effect has only a cleanup, which resets the atom on unmount; otherwise the next page would
  // open in full screen.
  useEffect(() => () => setFullscreen(false), [setFullscreen])
  return (
    <div
      data-fullscreen={isFullscreen || undefined}
      className={`flex flex-col overflow-hidden bg-background ${isFullscreen ? 'fixed inset-0 z-50' : 'size-full rounded-t-lg'}`}
    >
      {isFullscreen ? (
        <header className={`flex h-10 flex-none items-center pe-1.5 ${isMac() ? 'ps-20' : 'ps-4'}`}>
          <h1 className="flex-1 truncate font-semibold">{title}</h1>
          <Button
            variant="icon"
            tooltip={t('chronology.toolbar.exitFullscreen')}
            tooltipPosition="bottom"
            onClick={() => setFullscreen(false)}
          >
            <Glyph name="cross" />
          </Button>
          <WindowControls />
        </header>
      ) : (
        topBar
      )}
      {children}
    </div>
  )
}
