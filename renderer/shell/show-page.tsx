import '@pages/foundation/styles/pages.css'
import { createQueryClient } from '@pages/foundation/data/query-client'
import { refuseStrayClicks } from '@pages/foundation/kit/pointer/stray-click'
import { QueryClientProvider } from '@tanstack/react-query'
import { type ReactNode, StrictMode } from 'react'
import { createRoot } from 'react-dom/client'

/** Draws the page of a window, with what every page needs around it. */
export function showPage(content: ReactNode): void {
  const root = document.getElementById('root')
  if (!root) throw new Error('The document has no root element')
  refuseStrayClicks()
  createRoot(root).render(
    <StrictMode>
      <QueryClientProvider client={createQueryClient()}>{content}</QueryClientProvider>
    </StrictMode>,
  )
}
