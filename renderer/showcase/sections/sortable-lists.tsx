import { GroupedSortableList } from '@pages/foundation/kit/sections/grouped-sortable-list'
import { useState } from 'react'
import { Specimen } from '../specimen'

function useOrder(names: readonly string[]) {
  const [order, onReorder] = useState(names)
  return { items: order.map(id => ({ id })), onReorder }
}

const values: Readonly<Record<string, readonly string[]>> = {
  Trade: ['Clerk', 'Ringer', 'Pilot'],
  Home: ['Harrowmouth'],
}

function Values({ name }: { readonly name: string }) {
  return (
    <GroupedSortableList
      {...useOrder(values[name] ?? [])}
      getRowGroupId={() => name}
      dragMode="row"
      dragHandleAriaLabel="Move value"
      dragExcludeSelector="[data-key]"
      dropZoneIdPrefix={name}
      renderItem={({ id }) => (
        <div className="flex h-7 items-center px-2">
          <span data-key className="w-24 text-muted-foreground">
            {name}
          </span>
          {id}
        </div>
      )}
    />
  )
}

export function SortableLists() {
  return (
    <Specimen name="Lists to put in order: by a handle, and by rows in groups">
      <GroupedSortableList
        {...useOrder(['Thaw', 'Seedtime', 'Haymonth'])}
        dragHandleAriaLabel="Move month"
        dropZoneIdPrefix="month"
        renderItem={({ id }) => <div className="leading-7">{id}</div>}
      />
      <GroupedSortableList
        {...useOrder(Object.keys(values))}
        dragMode="row"
        dragHandleAriaLabel="Move group"
        dropZoneIdPrefix="group"
        renderItem={({ id }) => <Values name={id} />}
      />
    </Specimen>
  )
}
