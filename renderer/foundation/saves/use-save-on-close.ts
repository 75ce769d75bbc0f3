import { useEffect, useEffectEvent, useId, useLayoutEffect } from 'react'
import { reportFailure } from '../kit/popups/report-failure'
import { reportFieldSave } from './save-entries'
import { registerEditorSaveFlush } from './wait-for-saves'

/**
 * For a field that saves on blur: closing the window blurs nothing. The close waits for a promise. One that
 * fails, or resolves to false, keeps the window open until the writer has decided.
 */
export function useSaveOnClose(save: () => unknown): void {
  const key = `field:${useId()}`
  const flush = useEffectEvent(async () => {
    const outcome = save()
    const isSaved = !(outcome instanceof Promise) || (await outcome.catch(() => false)) !== false
    reportFieldSave(key, isSaved)
  })
  useEffect(() => {
    const stopFlushing = registerEditorSaveFlush(key, () => flush())
    return () => {
      stopFlushing()
      reportFieldSave(key, true)
    }
  }, [key])
}

/** Also saves when the field unmounts while it has the focus: React fires no blur event then. */
export function useSaveOnLeave(save: () => unknown): void {
  useSaveOnClose(save)
  const leave = useEffectEvent(save)
  useLayoutEffect(
    () => () => {
      Promise.resolve(leave()).catch(reportFailure)
    },
    [],
  )
}
