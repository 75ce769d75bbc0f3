/*
 * Mounts one scrolling page that lays the sample sections out in a grid, with the theme picker in
 * its header. Importing the picker already sets the theme on the root element, so the attributes
 * are in place before the first render.
 */
import { Toaster } from '@pages/foundation/kit/toast'
import { TooltipProvider } from '@pages/foundation/kit/tooltip'
import '@pages/foundation/styles/pages.css'
import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import { Buttons } from './sections/buttons'
import { Choices } from './sections/choices'
import { Fields } from './sections/fields'
import { Popups } from './sections/popups'
import { ThemeSelect } from './theme-select'

function Gallery() {
  return (
    <main className="h-full overflow-y-auto bg-background p-12 text-foreground">
      <header className="mb-8 flex items-center justify-between">
        <h1 className="font-serif text-xl font-medium">Gallery</h1>
        <ThemeSelect />
      </header>
      <div className="grid grid-cols-[repeat(auto-fill,minmax(320px,1fr))] gap-x-14 gap-y-8">
        <Buttons />
        <Fields />
        <Choices />
        <Popups />
      </div>
      <Toaster />
    </main>
  )
}

const root = document.getElementById('root')
// getElementById may return null; stopping here gives a clear message and narrows the type for
// createRoot.
if (!root) throw new Error('the gallery has no root element')
createRoot(root).render(
  <StrictMode>
    <TooltipProvider>
      <Gallery />
    </TooltipProvider>
  </StrictMode>,
)
