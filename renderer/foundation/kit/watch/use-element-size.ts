import { useCallback, useState } from 'react'

type Size = { readonly width: number; readonly height: number }

/** The size of an element's content box, null until it is measured, and the ref that measures it. */
export function useElementSize() {
  const [size, setSize] = useState<Size | null>(null)
  const ref = useCallback((element: Element | null) => {
    if (!element) return
    const observer = new ResizeObserver(([entry]) => {
      if (entry) setSize({ width: entry.contentRect.width, height: entry.contentRect.height })
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [])
  return [size, ref] as const
}
