import type { ComponentType } from 'react'
import { onDemand } from './on-demand'

/** Parts that others are still building, each at the place that `page-table.tsx` names. */
const files = import.meta.glob<Readonly<Record<string, unknown>>>(
  '../../screens/{new-page,folder}/*-screen.tsx',
)

/** A part by its file below `renderer`; `Absent` stands in its place until it exists. */
export const loadPart = <Props>(file: string, name: string, Absent: ComponentType = () => null) =>
  onDemand(
    async () => files[`../../${file}`]?.(),
    loaded => (loaded?.[name] ?? Absent) as ComponentType<Props>,
  )
