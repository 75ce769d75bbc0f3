import { InspectorSurface } from '@pages/foundation/kit/inspector'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@pages/foundation/kit/tabs'
import type { ReactNode } from 'react'
import { InspectorHeader } from './inspector-header'

type Tab = {
  readonly value: string
  readonly label: string
  /** Where the guided tour finds the tab. */
  readonly tutorial?: string
  /** Mounted only while the tab is selected. */
  readonly content: ReactNode
}

type Props = {
  readonly tabs: readonly [Tab, ...Tab[]]
  /** A value that an older version stored may name no tab; the first one is shown then. */
  readonly value: string
  readonly onValueChange: (value: string) => void
}

export function InspectorTabs({ tabs, value, onValueChange }: Props) {
  const selected = tabs.find(tab => tab.value === value) ?? tabs[0]
  return (
    <InspectorSurface variant="secondary">
      <Tabs className="min-h-0 flex-1" value={selected.value} onValueChange={onValueChange}>
        <InspectorHeader>
          {/* who only looks something up writes on in the text */}
          <TabsList variant="line" data-bar="" className="h-auto flex-wrap">
            {tabs.map(tab => (
              <TabsTrigger key={tab.value} value={tab.value} data-tutorial={tab.tutorial}>
                {tab.label}
              </TabsTrigger>
            ))}
          </TabsList>
        </InspectorHeader>
        <TabsContent
          key={selected.value}
          value={selected.value}
          className="flex flex-col"
          // only a press leads to it, after which the keys are for the text
          tabIndex={-1}
        >
          {selected.content}
        </TabsContent>
      </Tabs>
    </InspectorSurface>
  )
}
