/*
 * Keeps the caret at a steady height while the writer types, by scrolling the container under it.
 * An update schedules one frame, which measures the distance and then glides over several more.
 * They share `frame`: 0 means idle, so updates during a glide start no second one, and blur or
 * cleanup cancels it.
 */
import { clamp } from '@shared/utils/clamp'
import type { Editor } from '@tiptap/core'
import { useEffect } from 'react'
import { scrollerOf } from './scroller'

/** Where the caret is kept, as a fraction of the scroll container's height. */
const CARET_HEIGHT = 0.45
const JUMP_BELOW_PX = 2
const GLIDE_MS = 120

/** Typewriter mode: scrolls after each edit so that the caret stays at the same height. */
export function useTypewriterScroll(editor: Editor, isOn: boolean): void {
  useEffect(() => {
    if (!isOn) return
    const scroll = createTypewriterScroll(editor)
    editor.on('update', scroll.follow)
    editor.on('blur', scroll.stop)
    return () => {
      editor.off('update', scroll.follow)
      editor.off('blur', scroll.stop)
      scroll.stop()
    }
  }, [editor, isOn])
}

function createTypewriterScroll(editor: Editor) {
  let frame = 0
  const stop = () => {
    cancelAnimationFrame(frame)
    frame = 0
  }
  const isWriting = () => !editor.isDestroyed && editor.isFocused && editor.state.selection.empty

  const glide = () => {
    const scroller = isWriting() && scrollerOf(editor.view.dom)
    if (!scroller) return stop()
    const start = scroller.scrollTop
    const startTime = performance.now()
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches
    const distance = caretScrollTop(editor, scroller) - start
    if (isCalm || Math.abs(distance) <= JUMP_BELOW_PX) {
      scroller.scrollTop = start + distance
      return stop()
    }
    const step = () => {
      if (!isWriting()) return stop()
      const progress = (performance.now() - startTime) / GLIDE_MS
      if (progress >= 1) {
        // Updates during the glide were ignored and may have moved the caret, so the last step
        // measures again.
        scroller.scrollTop = caretScrollTop(editor, scroller)
        return stop()
      }
      // Fast at first, then slowing: after 60 of 120 ms, progress 0.5 gives 1 - 0.125, or 87.5% of
      // the way.
      scroller.scrollTop = start + distance * (1 - (1 - progress) ** 3)
      frame = requestAnimationFrame(guarded(step))
    }
    step()
  }
  const guarded = (work: () => void) => () => {
    try {
      work()
    } catch (error) {
      // Without this, `frame` would keep its old id after an error, and `follow` would schedule
      // nothing until the next blur.
      stop()
      console.error('Unable to apply typewriter scroll', error)
    }
  }
  const follow = () => {
    if (!isWriting()) stop()
    else if (frame === 0) frame = requestAnimationFrame(guarded(glide))
  }
  return { follow, stop }
}

/** The `scrollTop` that puts the caret at `CARET_HEIGHT`. */
function caretScrollTop({ state, view }: Editor, scroller: HTMLElement): number {
  const caret = view.coordsAtPos(state.selection.head)
  const { top } = scroller.getBoundingClientRect()
  const { clientHeight, scrollHeight, scrollTop } = scroller
  const middle = (caret.bottom - caret.top) / 2
  // With scrollTop 1000, a 20 px caret at 600 and a container 800 high at 100: 1000 + 600 - 100 -
  // 360 + 10 = 1150.
  const wanted = scrollTop + caret.top - top - clientHeight * CARET_HEIGHT + middle
  return clamp(wanted, 0, scrollHeight - clientHeight)
}
