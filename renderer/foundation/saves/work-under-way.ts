import { useEffect } from 'react'

const underWay = new Set<symbol>()

/** Whether the page has something in progress that a reload would end. */
export const isWorkUnderWay = () => underWay.size > 0

/** For what only this page knows, such as files that are ready to import. */
export function setWorkUnderWay(work: symbol, isUnderWay: boolean): void {
  if (isUnderWay) underWay.add(work)
  else underWay.delete(work)
}

/** For what lasts as long as its component, such as a song that plays. */
export function useWorkUnderWay(isUnderWay: boolean): void {
  useEffect(() => {
    const work = Symbol('work under way')
    setWorkUnderWay(work, isUnderWay)
    return () => setWorkUnderWay(work, false)
  }, [isUnderWay])
}

const unfinished = new Set<Promise<unknown>>()

/** For work that would be half done if the page went, such as an import: closing the window waits for it, or asks. */
export function finishBeforeClosing(work: Promise<unknown>): void {
  unfinished.add(work)
  void work.finally(() => unfinished.delete(work))
}

export const isWorkUnfinished = () => unfinished.size > 0

export const whenWorkFinished = () => Promise.allSettled(unfinished)
