import { type ComponentType, memo, use } from 'react'

/**
 * A component that loads on its first render, or earlier with `preload`. Once loaded it renders synchronously.
 * React's `lazy` would render the fallback first, and keep it for a while.
 * @workaround react 19.3.1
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
  return Object.assign(memo(Part), { preload: begin })
}
