/*
 * Wraps the browser's screen colour picker, first as a plain function and then as a hook with
 * state for the interface. The function returns null on cancelling and throws on other failures.
 * The hook turns those into `sampleFailed`, so its callers get a colour or null.
 */
import { normalizeHexColor } from '@themes/color/hex'
import { useRef, useState } from 'react'

/** The browser's `EyeDropper`, which some systems lack. */
interface EyeDropper {
  open(): Promise<{ sRGBHex: string }>
}
type EyeDropperWindow = Window & { EyeDropper?: new () => EyeDropper }

const isAbort = (error: unknown) => error instanceof DOMException && error.name === 'AbortError'

/** Picks a colour from anywhere on the screen; null if cancelled. */
export async function sampleScreenColor(): Promise<string | null> {
  const { EyeDropper } = window as EyeDropperWindow
  if (!EyeDropper) return null
  try {
    const { sRGBHex } = await new EyeDropper().open()
    const color = normalizeHexColor(sRGBHex)
    // Thrown inside the try, but it is no abort, so the catch passes it on as a failure.
    if (!color) throw new Error('Invalid sampled colour')
    return color
  } catch (error) {
    if (isAbort(error)) return null
    throw error
  }
}

export function useScreenColorSampler() {
  // A ref changes at once, whereas state would still read false for a second call before the next
  // render.
  const isRunning = useRef(false)
  const [state, setState] = useState({ sampling: false, sampleFailed: false })

  const sampleScreen = async () => {
    if (isRunning.current) return null
    isRunning.current = true
    setState({ sampling: true, sampleFailed: false })
    let sampleFailed = false
    try {
      return await sampleScreenColor()
    } catch {
      sampleFailed = true
      return null
    } finally {
      isRunning.current = false
      setState({ sampling: false, sampleFailed })
    }
  }
  return { available: 'EyeDropper' in window, ...state, sampleScreen }
}
