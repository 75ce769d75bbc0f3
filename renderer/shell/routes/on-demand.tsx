import { type ComponentType, use } from 'react'

/**
 * A component that loads when it is first drawn, or earlier with `preload`. Once it is there, it is
 * drawn at once: `lazy` would first show the fallback, and React keeps a fallback for a while.
 */
export function onDemand<Module, Props extends object>(
  load: () => Promise<Module>,
  pick: (module: Module) => ComponentType<Props>,
) {
  let loaded: ComponentType<Props> | undefined
  let loading: Promise<ComponentType<Props>> | undefined
  const begin = () => {
    loading ??= load().then(module => {
      loaded = pick(module)
      return loaded
    })
    return loading
  }
  // biome-ignore lint/correctness/noComponentHookFactories: made once, when the table of parts loads
  function Part(props: Props) {
    const Loaded = loaded ?? use(begin())
    return <Loaded {...props} />
  }
  return Object.assign(Part, { preload: () => void begin() })
}
