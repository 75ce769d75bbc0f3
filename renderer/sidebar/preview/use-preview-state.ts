import type { DocumentKind } from '@shared/content/rich-content'
import { useEffect, useMemo, useState } from 'react'
import { isSidebarDragging } from '../tree/drag/active-sidebar-drag'
import type { PreviewAnchor } from './hover-preview-position'

export const HOVER_PREVIEW_OPEN_DELAY_MS = 400
export const HOVER_PREVIEW_CLOSE_DELAY_MS = 150

export type PreviewTarget = {
  readonly entityType: DocumentKind
  readonly id: number
  readonly name: string
}

export type PreviewState = {
  readonly open: boolean
  /** The card was showing when its target changed, and glides to the new one. */
  readonly animatePosition: boolean
  readonly target: PreviewTarget | null
  readonly anchor: PreviewAnchor | null
}

const CLOSED: PreviewState = { open: false, animatePosition: false, target: null, anchor: null }

/** The state of the preview card. It opens after a delay, and then follows the pointer without one. */
export function usePreviewState() {
  const [state, setState] = useState(CLOSED)
  const controls = useMemo(() => createPreviewControls(setState), [])
  useEffect(() => {
    const { hideWhenWarm, cancel, press, movePointer } = controls
    const over = new AbortController()
    const options = { capture: true, passive: true, signal: over.signal }
    window.addEventListener('scroll', hideWhenWarm, options)
    window.addEventListener('resize', hideWhenWarm, options)
    // the card covers the text and menus, so any click or key closes it
    window.addEventListener('pointerdown', press, options)
    window.addEventListener('pointermove', movePointer, options)
    window.addEventListener('keydown', press, options)
    return () => {
      cancel()
      over.abort()
    }
  }, [controls])
  return { state, controls }
}

export type PreviewControls = ReturnType<typeof createPreviewControls>

function createPreviewControls(setState: (change: (now: PreviewState) => PreviewState) => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let isWarm = false
  // after a drop or a click, another row may be under the resting pointer; the same when a menu is closed by key
  let hasMovedSincePress = true
  const cancel = () => clearTimeout(timer)
  const hidePreview = () => {
    cancel()
    if (!isWarm) return
    isWarm = false
    // keeps the last target, so that the card fades out with its content
    setState(now => ({ ...now, open: false, animatePosition: false }))
  }
  return {
    cancel,
    press: () => {
      hasMovedSincePress = false
      hidePreview()
    },
    movePointer: ({ buttons }: PointerEvent) => {
      if (buttons === 0) hasMovedSincePress = true
    },
    hideWhenWarm: () => {
      if (isWarm) hidePreview()
    },
    showPreview: (
      target: PreviewTarget,
      anchor: PreviewAnchor,
      { immediate = false }: { readonly immediate?: boolean } = {},
    ) => {
      if (isSidebarDragging() || !(hasMovedSincePress || immediate)) return
      cancel()
      const next = { open: true, animatePosition: isWarm, target, anchor }
      const show = () => {
        // the pointer is over the row because of a drag
        if (isSidebarDragging()) return
        isWarm = true
        setState(() => next)
      }
      if (isWarm || immediate) show()
      else timer = setTimeout(show, HOVER_PREVIEW_OPEN_DELAY_MS)
    },
    scheduleHidePreview: () => {
      if (isSidebarDragging()) return
      cancel()
      timer = setTimeout(hidePreview, HOVER_PREVIEW_CLOSE_DELAY_MS)
    },
  }
}
