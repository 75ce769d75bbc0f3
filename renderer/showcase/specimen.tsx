import type { ReactNode } from 'react'

interface SpecimenProps {
  name: string
  children: ReactNode
}

/** One thing of the kit with its name above it. */
export const Specimen = ({ name, children }: SpecimenProps) => (
  <section className="mb-8 grid break-inside-avoid grid-cols-[minmax(0,1fr)] gap-3">
    <h2 className="text-xs font-medium text-muted-foreground">{name}</h2>
    {children}
  </section>
)

/** Asks the photographer to hold an element in a state that needs a pointer or a keyboard. */
export const held = (state: 'hover' | 'focus-visible' | 'active') => ({ 'data-held': state })
