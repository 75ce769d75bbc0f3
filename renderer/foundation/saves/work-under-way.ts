import { useEffect } from 'react'

const underWay = new Set<symbol>()

/** Whether the page has something in progress that a reload would end. */
export const isWorkUnderWay = () => underWay.size > 0

/** For what only this page knows, such as files that are ready to import, or a song that plays. */
export function useWorkUnderWay(isUnderWay: boolean): void {
  useEffect(() => {
    if (!isUnderWay) return
    const work = Symbol('work under way')
    underWay.add(work)
    return () => void underWay.delete(work)
  }, [isUnderWay])
}
