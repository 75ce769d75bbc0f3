import { useEffect, useEffectEvent, useId } from 'react'
import { registerEditorSaveFlush } from './wait-for-saves'

/** For a field that saves on blur: closing the window blurs nothing. The close waits for a promise. */
export function useSaveOnClose(save: () => unknown): void {
  const key = `field:${useId()}`
  const flush = useEffectEvent(save)
  useEffect(() => registerEditorSaveFlush(key, () => flush()), [key])
}
