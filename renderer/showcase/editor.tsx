/*
 * Mounts the block editor on a page of its own, with the providers it needs, and opens the sample
 * document at once. The function for opening a document is put on the window, so a script or the
 * console can replace the text at any time. Each call renders into the same root.
 */
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { BlockEditor } from '@pages/features/documents/block-editor'
import { createQueryClient } from '@pages/foundation/data/query-client'
import { Toaster } from '@pages/foundation/kit/popups/toast'
import { TooltipProvider } from '@pages/foundation/kit/popups/tooltip'
import '@pages/foundation/styles/pages.css'
import type { RichContentNode } from '@shared/content/rich-content'
import { QueryClientProvider } from '@tanstack/react-query'
import { type ComponentProps, createRef, StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import { sampleDocument } from './sample-document'
import './theme-select'

/**
 * Content and ref are left out because openDocument sets them itself.
 */
type Options = Omit<ComponentProps<typeof BlockEditor>, 'content' | 'ref'>

/** Lets a developer, a picture or a benchmark open any text in the editor of chapters. */
const openDocument = (content: RichContentNode, options: Options = {}) => {
  // A fresh handle for each document, published on the window as editorHandle. It is filled once
  // React has mounted the editor, so it may still be empty right after the call.
  const handle = createRef<EditorHandle>()
  Object.assign(window, { editorHandle: handle })
  // The random key makes React mount a new editor for each call instead of updating the old one.
  // Options are spread last, so they can override the default title.
  root.render(
    <StrictMode>
      <QueryClientProvider client={queryClient}>
        <TooltipProvider>
          <div
            className="editor-scroller h-full overflow-y-auto bg-background text-foreground"
            data-document-outline-host="true"
          >
            <BlockEditor
              key={crypto.randomUUID()}
              ref={handle}
              content={content}
              requiredTitle="Untitled Segment"
              {...options}
            />
          </div>
          <Toaster />
        </TooltipProvider>
      </QueryClientProvider>
    </StrictMode>,
  )
}

const queryClient = createQueryClient()
const place = document.getElementById('root')
if (!place) throw new Error('the showcase has no root element')
/**
 * Created once and reused by every call. The function above reads root and queryClient, so its
 * first call has to come after both are set.
 */
const root = createRoot(place)
Object.assign(window, { openDocument })
openDocument(sampleDocument)
