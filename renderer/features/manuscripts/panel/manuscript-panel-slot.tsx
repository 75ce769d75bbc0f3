import { onDemand } from '@pages/foundation/kit/on-demand'
import { useHotkey } from '@tanstack/react-hotkeys'
import { Suspense } from 'react'
import { useManuscriptPanelMode } from './panel-mode'

const ManuscriptPanel = onDemand(
  () => import('./manuscript-panel'),
  module => module.ManuscriptPanel,
)

/** The panel's place between the sidebar and the page. */
export function ManuscriptPanelSlot() {
  const { isEnabled, mode, toggle } = useManuscriptPanelMode()
  const onShortcut = (event: KeyboardEvent) => {
    if (event.defaultPrevented) return
    event.preventDefault()
    toggle()
  }
  useHotkey('Mod+Shift+M', onShortcut, {
    enabled: isEnabled,
    ignoreInputs: false,
    preventDefault: false,
    stopPropagation: false,
  })
  if (mode === 'closed') return null
  return (
    <div className="shell-manuscript" data-state={mode}>
      <Suspense fallback={null}>
        <ManuscriptPanel />
      </Suspense>
    </div>
  )
}
