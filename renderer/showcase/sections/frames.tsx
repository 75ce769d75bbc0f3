/*
 * Shows the larger parts that frame a page: top bar, accordion, inspector with sortable sections,
 * scroll area, separators and loading skeletons. Frames keeps a single state, the order of the
 * inspector sections, which the sortable list reads and writes. Each section is drawn by Section,
 * which picks up its drag wiring from a context instead of props. The top bar content and the
 * sample text sit outside the component and are used twice each.
 */
import {
  Accordion,
  AccordionContent,
  AccordionItem,
  AccordionTrigger,
} from '@pages/foundation/kit/accordion'
import {
  BreadcrumbItem,
  BreadcrumbLink,
  BreadcrumbList,
  NavigationBreadcrumb,
} from '@pages/foundation/kit/breadcrumb'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { InspectorSection, InspectorSurface } from '@pages/foundation/kit/inspector'
import { PageSkeleton } from '@pages/foundation/kit/loading/page-skeleton'
import { ProjectLibrarySkeleton } from '@pages/foundation/kit/loading/project-library-skeleton'
import { ScrollArea } from '@pages/foundation/kit/scrolling/scroll-area'
import { SidebarSectionSortableList } from '@pages/foundation/kit/sections/sidebar-section-sortable-list'
import { SortableSectionContext } from '@pages/foundation/kit/sections/sortable-section-context'
import { TextStatsPanel } from '@pages/foundation/kit/sections/text-stats-panel'
import { WordCountButton } from '@pages/foundation/kit/sections/word-count-button'
import { Separator } from '@pages/foundation/kit/separator'
import { TopBarLayout } from '@pages/foundation/kit/top-bar'
import { useContext, useState } from 'react'
import { Specimen } from '../specimen'

/**
 * Small enough to check the counts by hand: 5 + 5 + 4 makes 14 words. It has two paragraphs parted
 * by a blank line, and its three sentences end with a full stop, an exclamation mark and nothing
 * at all.
 */
const text = 'The bell rang eleven times. Oda wrote the figure down!\n\nThen it was quiet'

/**
 * The id is both the identity of the section and its visible title. The ref, attributes and
 * listeners go on the title's div alone, so a drag starts there and the paragraph below stays
 * ordinary text.
 */
function Section({ id }: { id: string }) {
  // Has to be read in a component of its own, beneath whatever provider the list puts around a
  // section; read in Frames it would look above the list. When the context is empty, the optional
  // chaining yields undefined, and the section is drawn without drag wiring instead of throwing.
  const section = useContext(SortableSectionContext)
  return (
    <InspectorSection className="p-2">
      <div
        ref={section?.setActivatorNodeRef}
        {...section?.attributes}
        {...section?.listeners}
        className="cursor-grab font-semibold"
      >
        {id}
      </div>
      <p className="text-muted-foreground">Drag it by its name.</p>
    </InspectorSection>
  )
}

/**
 * Spread into both top bars, so that they differ by the notch prop alone. React elements are mere
 * descriptions, so using the same ones twice gives two independent sets of buttons.
 */
const bar = {
  leading: (
    <Button variant="ghost" size="iconSm" aria-label="Back">
      <Glyph name="chevronLeft" size={16} />
    </Button>
  ),
  breadcrumb: (
    <NavigationBreadcrumb>
      <BreadcrumbList className="flex-nowrap">
        <BreadcrumbItem>
          <BreadcrumbLink className="crumb" href="#part-two">
            Part Two
          </BreadcrumbLink>
        </BreadcrumbItem>
      </BreadcrumbList>
    </NavigationBreadcrumb>
  ),
  actions: (
    <Button variant="ghost" size="iconSm" aria-label="Search">
      <Glyph name="search" size={16} />
    </Button>
  ),
}

export function Frames() {
  // The strings are handed to renderSection as ids, so they must be unique. The list is
  // controlled: onReorder stores the new array here, and without that a dropped section would
  // return to its old place.
  const [order, setOrder] = useState(['Attributes', 'Notes', 'Connections'])
  return (
    <>
      <Specimen name="Top bar, plain and hanging from the edge">
        <TopBarLayout {...bar} />
        <div className="overflow-hidden rounded-lg bg-colour-2/40 pb-8">
          <TopBarLayout {...bar} notch />
        </div>
        <WordCountButton content={text} />
        <div className="popup">
          <TextStatsPanel content={text} />
        </div>
      </Specimen>
      <Specimen name="Accordion">
        <Accordion defaultValue={['shelves']}>
          <AccordionItem value="shelves">
            <AccordionTrigger>What is a shelf?</AccordionTrigger>
            <AccordionContent>
              <p>A place for books that belong together.</p>
              <p>Drag a book to move it.</p>
            </AccordionContent>
          </AccordionItem>
          <AccordionItem value="archive">
            <AccordionTrigger>Where do old books go?</AccordionTrigger>
            <AccordionContent>To the archive.</AccordionContent>
          </AccordionItem>
          <AccordionItem value="lost" disabled>
            <AccordionTrigger>And lost ones?</AccordionTrigger>
          </AccordionItem>
        </Accordion>
      </Specimen>
      <Specimen name="Inspector">
        <InspectorSurface variant="secondary" className="h-64 p-2">
          <SidebarSectionSortableList
            items={order}
            onReorder={setOrder}
            renderSection={id => <Section id={id} />}
            dropZoneIdPrefix="showcase"
          />
        </InspectorSurface>
      </Specimen>
      <Specimen name="Scrolling, lines">
        <ScrollArea className="h-24">
          {Array.from({ length: 12 }, (_, at) => `Line ${at + 1}`).map(line => (
            <p key={line}>{line}</p>
          ))}
        </ScrollArea>
        <Separator />
        <div className="flex h-4 gap-2">
          One
          <Separator orientation="vertical" lineStyle="dashed" />
          Two
        </div>
      </Specimen>
      <Specimen name="A page that loads">
        <div className="h-160 overflow-hidden rounded-lg border border-border [zoom:0.35]">
          <PageSkeleton sidebarOpen sidebarWidth={240} />
        </div>
      </Specimen>
      <Specimen name="A library that loads">
        <ProjectLibrarySkeleton view="classic" />
      </Specimen>
    </>
  )
}
