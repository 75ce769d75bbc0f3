import { isDialogOpen } from '@pages/foundation/kit/focus/steady-focus'
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import { useHotkey } from '@tanstack/react-hotkeys'
import { Suspense, useEffect, useState } from 'react'
import { type PanelMode, useManuscriptPanelMode } from './panel-mode'

const ManuscriptPanel = onDemand(
  () => import('./manuscript-panel'),
  module => module.ManuscriptPanel,
)

/** As long as the panel takes to fade. */
const LEAVING_MS = 200

/** The panel's place between the sidebar and the page. */
export function ManuscriptPanelSlot() {
  const { isEnabled, mode, toggle } = useManuscriptPanelMode()
  const onShortcut = (event: KeyboardEvent) => {
    if (event.defaultPrevented || isDialogOpen()) return
    event.preventDefault()
    toggle()
  }
  useHotkey('Mod+Shift+M', onShortcut, {
    enabled: isEnabled,
    ignoreInputs: false,
    preventDefault: false,
    stopPropagation: false,
  })
  const look = useLastLook(mode)
  if (look === 'closed') return null
  return (
    <div className="shell-manuscript" data-state={mode}>
      <Suspense fallback={null}>
        <ManuscriptPanel look={look} />
      </Suspense>
    </div>
  )
}

/** Keeps the previous mode while the panel fades out. */
function useLastLook(mode: PanelMode): PanelMode {
  const [look, setLook] = useState(mode)
  useEffect(() => {
    const timer = setTimeout(() => setLook(mode), mode === 'closed' ? LEAVING_MS : 0)
    return () => clearTimeout(timer)
  }, [mode])
  return mode === 'closed' ? look : mode
}
