import { Toaster } from '@pages/foundation/kit/popups/toast'
import { TooltipProvider } from '@pages/foundation/kit/popups/tooltip'
import '@pages/foundation/styles/pages.css'
import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import { Buttons } from './sections/buttons'
import { Choices } from './sections/choices'
import { Colors } from './sections/colors'
import { CommandMenus } from './sections/commands'
import { Fields } from './sections/fields'
import { Frames } from './sections/frames'
import { Icons } from './sections/icons'
import { Ornaments } from './sections/ornaments'
import { Popups } from './sections/popups'
import { Previews } from './sections/previews'
import { Rows } from './sections/rows'
import { SortableLists } from './sections/sortable-lists'
import { Values } from './sections/values'
import { Wheels } from './sections/wheels'
import { ThemeSelect } from './theme-select'

function Showcase() {
  return (
    <main className="h-full overflow-y-auto bg-background p-12 text-foreground">
      <header className="mb-8 flex items-center justify-between">
        <h1 className="font-serif text-xl font-medium">Showcase</h1>
        <ThemeSelect />
      </header>
      <div className="columns-[320px] gap-14">
        <Buttons />
        <Fields />
        <Choices />
        <Values />
        <Wheels />
        <Rows />
        <SortableLists />
        <Previews />
        <Colors />
        <Popups />
        <CommandMenus />
        <Icons />
        <Ornaments />
        <Frames />
      </div>
      <Toaster />
    </main>
  )
}

const root = document.getElementById('root')
if (!root) throw new Error('the showcase has no root element')
createRoot(root).render(
  <StrictMode>
    <TooltipProvider>
      <Showcase />
    </TooltipProvider>
  </StrictMode>,
)
