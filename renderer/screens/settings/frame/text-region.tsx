import type { ReactNode } from 'react'

type TextRegionProps = {
  /** Of the heading, which labels the region. */
  readonly id: string
  readonly title: string
  readonly description: string
  readonly children?: ReactNode
}

/** A block of a settings page that is mostly text. */
export const TextRegion = ({ id, title, description, children }: TextRegionProps) => (
  <section aria-labelledby={id} className="grid grid-cols-1 gap-2">
    <h2 id={id} className="font-medium font-serif text-lg">
      {title}
    </h2>
    <p className="text-pretty text-base text-muted-foreground">{description}</p>
    {children}
  </section>
)
