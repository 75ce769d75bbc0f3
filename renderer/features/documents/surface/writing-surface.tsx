/*
 * Lays out the page a document is edited on: a toolbar slot above, the scrolling text area with a
 * search slot beside it, and a second toolbar slot below. The slot elements are kept in state
 * rather than in refs, so the component renders again once React has attached them and hands them
 * to `children`. On the first render both slots are therefore null, and the caller's render
 * function has to cope with that.
 */
import type { KeyboardEvent, MouseEvent, ReactNode, Ref } from 'react'
import { useState } from 'react'
import './writing-surface.css'

/** Containers for the editor's toolbar and search bar, outside the text. */
export type SurfaceSlots = {
  readonly toolbar: HTMLElement | null
  readonly search: HTMLElement | null
}

type WritingSurfaceProps = {
  readonly scrollerRef: Ref<HTMLDivElement>
  readonly toolbarPosition: 'top' | 'bottom'
  readonly showScrollbar: boolean
  readonly backgroundColor?: string
  readonly background?: ReactNode
  readonly onClick: (event: MouseEvent<HTMLElement>) => void
  readonly onKeyDown: (event: KeyboardEvent<HTMLElement>) => void
  readonly children: (slots: SurfaceSlots) => ReactNode
}

/** The page that a document is written on. */
export function WritingSurface({
  scrollerRef,
  toolbarPosition,
  showScrollbar,
  backgroundColor,
  background,
  onClick,
  onKeyDown,
  children,
}: WritingSurfaceProps) {
  // The setters serve as callback refs: React calls them with the element on mount and with null
  // on unmount.
  const [top, setTop] = useState<HTMLElement | null>(null)
  const [bottom, setBottom] = useState<HTMLElement | null>(null)
  const [search, setSearch] = useState<HTMLElement | null>(null)
  // Both toolbar divs stay mounted, so a changed position only changes which of them `children`
  // receives.
  const toolbar = toolbarPosition === 'top' ? top : bottom
  return (
    <>
      <div ref={setTop} className="flex-none" />
      <div className="writing-surface">
        {background}
        <div data-document-outline-host="true" className="relative h-full">
          <div ref={setSearch} className="search-slot" />
          {/* biome-ignore lint/a11y/noStaticElementInteractions: the editor inside is what is used */}
          <div
            ref={scrollerRef}
            tabIndex={-1}
            className="editor-scroller"
            data-page-text=""
            data-typewriter-scroll-container="true"
            data-scrollbar={showScrollbar || undefined}
            style={{ backgroundColor }}
            onClick={onClick}
            onKeyDown={onKeyDown}
          >
            {children({ toolbar, search })}
          </div>
        </div>
      </div>
      <div ref={setBottom} className="flex-none" />
    </>
  )
}
