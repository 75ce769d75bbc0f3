import { type ComponentType, lazy } from 'react'

/** A component that loads when it is first drawn, or earlier with `preload`. */
export function onDemand<Module, Props>(
  load: () => Promise<Module>,
  pick: (module: Module) => ComponentType<Props>,
) {
  const Part = lazy(async () => ({ default: pick(await load()) }))
  return Object.assign(Part, { preload: () => void load() })
}
