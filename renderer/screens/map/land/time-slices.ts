const SLICE_MS = 10

/** Processes a list in slices, so that the page can handle input and render in between. */
export async function inSlices<Item>(items: readonly Item[], work: (item: Item) => unknown) {
  let sliceStart = performance.now()
  for (const item of items) {
    if (performance.now() - sliceStart > SLICE_MS) {
      await nextTask()
      sliceStart = performance.now()
    }
    work(item)
  }
}

/** Not `setTimeout`: a hidden window runs its timers once a second. */
function nextTask(): Promise<unknown> {
  const { port1, port2 } = new MessageChannel()
  return new Promise(resolve => {
    port1.onmessage = resolve
    port2.postMessage(null)
  }).finally(() => port1.close())
}
