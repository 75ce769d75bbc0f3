import { useRef, useState } from 'react'

/** Runs a dialog's action, once however often it is clicked, and closes the dialog when it resolves true. */
export function useClosingAction(onClose: () => void) {
  const [isRunning, setRunning] = useState(false)
  const hasStarted = useRef(false)
  const run = async (action: () => Promise<boolean>) => {
    if (hasStarted.current) return
    hasStarted.current = true
    setRunning(true)
    try {
      if (await action()) onClose()
    } finally {
      hasStarted.current = false
      setRunning(false)
    }
  }
  return { isRunning, run }
}
